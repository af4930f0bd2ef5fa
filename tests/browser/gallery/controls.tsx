import { useState } from 'react';
import { ScrollView, Text, View } from 'react-native';

import { StatusBadge } from '@/areas/job-state/StatusBadge';
import { Badge } from '@/components/Badge';
import { BottomActionBar } from '@/components/BottomActionBar';
import { Button, type ButtonVariant } from '@/components/Button';
import { Card } from '@/components/Card';
import { ConfirmModal } from '@/components/ConfirmModal';
import { Bell, Settings } from '@/components/icons';
import { ScreenHeader } from '@/components/ScreenHeader';
import { SectionTitle } from '@/components/SectionTitle';
import { StatusPill } from '@/components/StatusPill';
import { colors, statusColors, type StatusTone } from '@/components/theme/tokens';
import { showRetryableToast, showToast } from '@/services/toast.service';

const VARIANTS: ButtonVariant[] = [
  'primary',
  'secondary',
  'outline',
  'ghost',
  'destructive',
  'destructiveText',
];
const TONES = Object.keys(statusColors) as StatusTone[];
const LONG = 'A much longer label than anybody would ever write on a button of this app';
const nothing = () => {};

export default function Controls() {
  const [dialog, setDialog] = useState<'' | 'plain' | 'destructive' | 'loading'>('');
  return (
    <View style={{ flex: 1 }}>
      <ScreenHeader
        title="A very long title that can't fit in one line"
        fallback="/"
        testID="header"
        right={
          <>
            <Bell size={24} color={colors.text} />
            <Settings size={24} color={colors.text} />
          </>
        }
      />
      <ScreenHeader title="Original blue" appearance="original-blue" onBack={nothing} />
      <ScreenHeader title="Messages" variant="large" />
      <ScreenHeader title="No back control" />
      <ScrollView contentContainerStyle={{ padding: 16, gap: 12 }}>
        {(['default', 'original-blue'] as const).map((appearance) => (
          <View key={appearance} style={{ gap: 8 }}>
            <SectionTitle title={`Buttons, ${appearance}`} />
            {VARIANTS.map((variant) => (
              <View key={variant} style={{ flexDirection: 'row', gap: 8 }}>
                {[{}, { disabled: true }, { loading: true }].map((state, index) => (
                  <View key={index} style={{ flex: 1 }}>
                    <Button
                      title={variant}
                      size="sm"
                      variant={variant}
                      appearance={appearance}
                      onPress={nothing}
                      {...state}
                    />
                  </View>
                ))}
              </View>
            ))}
            <Button
              title="Medium"
              appearance={appearance}
              onPress={nothing}
              testID={`press-${appearance}`}
            />
            <Button title="Large" size="lg" appearance={appearance} onPress={nothing} />
            <Button title={LONG} appearance={appearance} onPress={nothing} />
            <Button title="Own width" fullWidth={false} appearance={appearance} onPress={nothing} />
            <Button title={LONG} fullWidth={false} appearance={appearance} onPress={nothing} />
            <View style={{ alignItems: 'center' }}>
              <Button
                title="Own width, centred"
                fullWidth={false}
                appearance={appearance}
                onPress={nothing}
              />
            </View>
          </View>
        ))}
        <BottomActionBar direction="column" safeAreaBottom={false}>
          <Button title="Pay ₱1,250.00" appearance="original-blue" onPress={nothing} />
          <Button title="Not now" variant="ghost" appearance="original-blue" onPress={nothing} />
        </BottomActionBar>
        <SectionTitle title="Labels" />
        <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 8 }}>
          {TONES.map((tone) => (
            <StatusPill key={tone} tone={tone} label={tone} />
          ))}
          {TONES.map((tone) => (
            <StatusPill key={tone} tone={tone} label={tone} size="sm" />
          ))}
          <StatusBadge status="paid_out" />
          <StatusBadge status="paid_out" audience="provider" />
          <Badge label="New" />
          <StatusPill
            label="A label that is longer than the space that this row has to give to it"
            tone="info"
          />
        </View>
        <Card>
          <Text>A card</Text>
        </Card>
        {(['success', 'error', 'warning', 'info'] as const).map((type) => (
          <Button
            key={type}
            title={`Toast ${type}`}
            size="sm"
            variant="secondary"
            onPress={() =>
              showToast('Your changes are saved on this phone and will be sent later.', type)
            }
          />
        ))}
        {(['error', 'warning'] as const).map((type) => (
          <Button
            key={type}
            title={`Retry ${type}`}
            size="sm"
            variant="secondary"
            onPress={() => showRetryableToast("Couldn't save. Try again.", nothing, type)}
          />
        ))}
        {(['plain', 'destructive', 'loading'] as const).map((kind) => (
          <Button
            key={kind}
            title={`Dialog ${kind}`}
            size="sm"
            variant="secondary"
            onPress={() => setDialog(kind)}
          />
        ))}
      </ScrollView>
      <BottomActionBar testID="bar">
        <Button title="Cancel" variant="outline" appearance="original-blue" onPress={nothing} />
        <Button title="Save" appearance="original-blue" onPress={nothing} />
      </BottomActionBar>
      <ConfirmModal
        visible={dialog !== ''}
        title="Withdraw this quote?"
        message="The customer no longer sees it. You can send a new one while the request is open."
        confirmLabel="Withdraw"
        destructive={dialog === 'destructive'}
        loading={dialog === 'loading'}
        onConfirm={() => setDialog('')}
        onCancel={() => setDialog('')}
      />
    </View>
  );
}
