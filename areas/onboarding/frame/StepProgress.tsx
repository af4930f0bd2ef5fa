import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';

import { APPLICATION_STEPS } from '@/areas/onboarding/application-steps';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import {
  type ApplicationFields,
  isSameApplication,
} from '@/services/onboarding/application-fields';
import { useApplicationSession } from '@/services/onboarding/application-session.store';

const COUNT = APPLICATION_STEPS.length;

function useSaveStatus(draftFields: ApplicationFields): string {
  const { busy, savedInput } = useApplicationSession();
  if (busy) return 'Saving…';
  return savedInput && isSameApplication(savedInput, draftFields) ? 'Saved' : '';
}

type StepProgressProps = {
  /** Of the step, from 1. */
  number: number;
  draftFields: ApplicationFields;
  style: StyleProp<ViewStyle>;
};

/** How far the application is, and whether what is on the screen is saved. */
export function StepProgress({ number, draftFields, style }: StepProgressProps) {
  const label = `Step ${number} of ${COUNT}`;
  const status = useSaveStatus(draftFields);
  return (
    <View style={[styles.progress, style]}>
      <View
        accessible
        accessibilityRole="progressbar"
        accessibilityLabel={label}
        aria-valuemin={1}
        aria-valuemax={COUNT}
        aria-valuenow={number}
        style={styles.track}
      >
        {APPLICATION_STEPS.map(({ key }, index) => (
          <View key={key} style={[styles.segment, index < number && styles.filled]} />
        ))}
      </View>
      <View style={styles.words}>
        <Text style={styles.count}>{label}</Text>
        <Text
          accessibilityLiveRegion="polite"
          style={[styles.status, status === 'Saved' && styles.saved]}
          testID="application-save-status"
        >
          {status}
        </Text>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  progress: { gap: spacing.xs, paddingTop: spacing.md, paddingBottom: spacing.xs },
  track: { flexDirection: 'row', gap: spacing.xs },
  segment: {
    flex: 1,
    height: 4,
    borderRadius: obRadius.round,
    backgroundColor: obColors.disabled,
  },
  filled: { backgroundColor: obColors.action },
  words: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between' },
  count: { ...obType.small, color: obColors.inkMuted },
  status: { ...obType.small, color: obColors.inkMuted },
  saved: { color: obColors.successInk },
});
