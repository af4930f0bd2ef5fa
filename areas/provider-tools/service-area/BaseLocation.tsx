import { StyleSheet, Text, View } from 'react-native';

import { AreaAddressFinder } from '@/areas/places/AreaAddressFinder';
import { PastedPin } from '@/areas/places/PastedPin';
import { WorkBaseControls } from '@/areas/places/WorkBaseControls';
import type { AreaForm } from '@/areas/provider-tools/service-area/useAreaForm';
import { Button } from '@/components/Button';
import { StatusLine } from '@/components/StatusLine';
import { obBox, obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type FormProps = { form: AreaForm };

export const BaseLocation = ({ form }: FormProps) => (
  <View style={styles.section}>
    <WorkBaseControls
      base={form.base}
      isUsable={!form.isOutside}
      panel={<PinPanel form={form} />}
      toggleTestID="provider-area-pin-toggle"
    />
  </View>
);

/** For those who aren't where they work from: find the town, or paste a pin. */
function PinPanel({ form }: FormProps) {
  const { base, strangeTown, townNote } = form;
  return (
    <View style={styles.panel} testID="provider-area-pin-panel">
      <Text accessibilityRole="header" style={styles.title}>
        Find town or paste Google Maps pin
      </Text>
      <AreaAddressFinder beside="markets" disabled={base.isLocating} onSelect={form.chooseTown} />
      {townNote ? <StatusLine testID="provider-area-town-note">{townNote}</StatusLine> : null}
      {strangeTown ? (
        <Button
          appearance="original-blue"
          fullWidth={false}
          onPress={form.joinWaitingList}
          size="sm"
          style={styles.start}
          testID="provider-area-unmatched-waitlist-btn"
          title={`Join waiting list for ${strangeTown.name}`}
          variant="outline"
        />
      ) : null}
      <PastedPin base={base} size="sm" testID="provider-area" />
    </View>
  );
}

const styles = StyleSheet.create({
  section: { gap: spacing.sm },
  panel: { ...obBox.edged, gap: spacing.md },
  title: { ...obType.title, color: obColors.ink },
  start: { alignSelf: 'flex-start' },
});
