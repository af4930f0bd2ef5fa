import { StyleSheet, Text, View } from 'react-native';

import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

/** The two stages of an application that was sent. */
export const StatusProgress = ({ isDecided }: { isDecided: boolean }) => (
  <View accessibilityLabel="Application progress" role="list" style={styles.steps}>
    <Step isCurrent={!isDecided} isReached title="Sent" />
    <Step isCurrent={isDecided} isReached={isDecided} title="Decision" />
  </View>
);

type StepProps = { title: string; isReached: boolean; isCurrent: boolean };

const Step = ({ title, isReached, isCurrent }: StepProps) => (
  <View aria-current={isCurrent ? 'step' : undefined} role="listitem" style={styles.step}>
    <View style={[styles.bar, isReached && styles.reached]} />
    <Text style={[styles.title, isCurrent && styles.current]}>{title}</Text>
  </View>
);

const styles = StyleSheet.create({
  steps: { flexDirection: 'row', gap: spacing.sm },
  step: { flex: 1, gap: spacing.xs },
  bar: { backgroundColor: obColors.disabled, borderRadius: obRadius.round, height: 4 },
  reached: { backgroundColor: obColors.action },
  title: { ...obType.small, color: obColors.inkBody },
  current: { ...obType.label, color: obColors.ink },
});
