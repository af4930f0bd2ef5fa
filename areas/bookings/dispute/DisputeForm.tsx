import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';

import {
  DISPUTE_REASONS,
  LONGEST_DESCRIPTION,
  MOST_PHOTOS,
  photosHint,
  SHORTEST_DESCRIPTION,
} from '@/areas/bookings/dispute/dispute-rules';
import type { Report } from '@/areas/bookings/dispute/useReport';
import { PickedPhotos } from '@/areas/media/PickedPhotos';
import { Button } from '@/components/Button';
import { ColumnInput } from '@/components/ColumnInput';
import { Check } from '@/components/icons';
import { LiveBox } from '@/components/LiveBox';
import { NamedBox } from '@/components/NamedBox';
import { OptionCard } from '@/components/OptionCard';
import { obBox, obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { useResponsive } from '@/hooks/useResponsive';

const NEXT_STEPS = [
  '1. The Service Provider is told and can respond',
  '2. Our support team reviews the case',
  '3. We message you with the decision',
];

export function DisputeForm({ report }: { report: Report }) {
  const { isPhone } = useResponsive();
  const gutter = { paddingHorizontal: usePhoneGutter() };
  return (
    <ScrollView
      accessibilityLabel="Dispute form"
      contentContainerStyle={[styles.page, gutter]}
      keyboardShouldPersistTaps="handled"
    >
      <View
        style={isPhone ? styles.parts : styles.columns}
        testID={isPhone ? undefined : 'dispute-form-wide'}
      >
        <View style={isPhone ? undefined : styles.reasons}>
          <Reasons report={report} />
        </View>
        <View style={[styles.parts, !isPhone && styles.filling]}>
          <Description report={report} />
          <Photos report={report} />
          <View style={styles.next}>
            <Text style={styles.strong}>What happens next?</Text>
            {NEXT_STEPS.map((step) => (
              <Text key={step} style={styles.text}>
                {step}
              </Text>
            ))}
          </View>
          <View style={styles.section}>
            {report.missing ? <Text style={styles.text}>{report.missing}</Text> : null}
            <Button
              appearance="original-blue"
              disabled={report.missing !== null}
              loading={report.isSending}
              onPress={report.send}
              title="Send report"
            />
          </View>
        </View>
      </View>
    </ScrollView>
  );
}

const Reasons = ({ report: { type, change, isSending } }: { report: Report }) => (
  <View accessibilityLabel="Dispute reason" accessibilityRole="radiogroup" style={styles.section}>
    <Text accessibilityRole="header" style={styles.heading}>
      What happened?
    </Text>
    {DISPUTE_REASONS.map(({ value, label, description, icon: Icon }) => {
      const isChosen = value === type;
      return (
        <OptionCard
          key={value}
          accessibilityLabel={`${label}. ${description}`}
          disabled={isSending}
          end={isChosen ? <Check color={obColors.danger} size={20} /> : null}
          isChosen={isChosen}
          line={description}
          onPress={() => change({ type: value })}
          role="radio"
          start={<Icon color={isChosen ? obColors.danger : obColors.inkBody} size={22} />}
          title={label}
          tone="danger"
        />
      );
    })}
  </View>
);

function Description({ report: { description, change, isSending } }: { report: Report }) {
  const { length } = description;
  const isShort = length < SHORTEST_DESCRIPTION;
  return (
    <NamedBox accessibilityLabel="Dispute details" style={styles.section}>
      <Text accessibilityRole="header" style={styles.heading}>
        Describe the issue *
      </Text>
      <Text style={styles.text}>
        {`Minimum ${SHORTEST_DESCRIPTION} characters. Be specific and factual.`}
      </Text>
      <ColumnInput
        accessibilityLabel="Dispute description"
        editable={!isSending}
        maxLength={LONGEST_DESCRIPTION}
        multiline
        numberOfLines={5}
        onChangeText={(text) => change({ description: text })}
        placeholder="What happened, and when?"
        style={isShort && length > 0 ? styles.tooShort : undefined}
        value={description}
      />
      <Text style={[styles.counter, isShort && styles.problem]}>
        {`${length}/${SHORTEST_DESCRIPTION} min`}
      </Text>
    </NamedBox>
  );
}

function Photos({ report: { type, photos, isSending } }: { report: Report }) {
  const isNeeded = type === 'damage';
  const hint = photosHint(type);
  return (
    <View style={styles.section}>
      <Text accessibilityRole="header" style={styles.heading}>
        {`Photos ${isNeeded ? '(required)' : '(optional)'}`}
      </Text>
      {hint ? <Text style={[styles.text, isNeeded && styles.problem]}>{hint}</Text> : null}
      <PickedPhotos
        addLabel="Add dispute evidence photo"
        disabled={isSending}
        max={MOST_PHOTOS}
        noun="evidence photo"
        picker={photos}
      />
      {photos.isUploading ? (
        <LiveBox style={styles.uploading}>
          <ActivityIndicator color={obColors.action} size="small" />
          <Text style={styles.text}>Uploading evidence...</Text>
        </LiveBox>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { paddingBottom: spacing.xl, paddingTop: spacing.base },
  parts: { gap: spacing.lg },
  columns: {
    alignItems: 'flex-start',
    alignSelf: 'center',
    flexDirection: 'row',
    gap: spacing.xl,
    maxWidth: 1180,
    width: '100%',
  },
  reasons: { width: 380 },
  filling: { flex: 1 },
  section: { gap: spacing.sm },
  heading: { ...obType.title, color: obColors.ink },
  strong: { ...obType.bodyStrong, color: obColors.ink },
  text: { ...obType.meta, color: obColors.inkBody },
  tooShort: { borderColor: obColors.danger },
  counter: { ...obType.small, color: obColors.successInk },
  problem: { color: obColors.danger },
  uploading: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm },
  next: { ...obBox.card, gap: spacing.xs },
});
