import { StyleSheet, Text, View } from 'react-native';

import { ObStatusTag, type ObTagTone } from '@/components/ObStatusTag';
import { obBox, obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { RequestReadiness } from '@/services/provider/provider-self.types';
import type { DispatchFairness } from '@/services/requests/job-request.types';
import { counted } from '@/utils/duration-format';

type Standing = { label: string; tone: ObTagTone };

const BALANCED: Standing = { label: 'Balanced rotation', tone: 'soft' };
const STANDINGS: ReadonlyMap<string, Standing> = new Map([
  ['priority_ready', { label: 'Priority ready', tone: 'sage' }],
  ['balanced', BALANCED],
  ['high_load', { label: 'High active load', tone: 'oat' }],
  ['paused', { label: 'Dispatch paused', tone: 'neutral' }],
]);
const USUAL_EXPLANATION = 'Active in fair-rotation dispatch for nearby service requests.';

type DispatchFairnessCardProps = {
  fairness?: DispatchFairness | null;
  readiness?: RequestReadiness | null;
  /** In a list, which keeps its own distances. */
  compact?: boolean;
  testID?: string;
};

/** Where a Service Provider stands when new requests are shared out, and with what load. */
export function DispatchFairnessCard({
  fairness,
  readiness,
  compact = false,
  testID = 'dispatch-fairness-card',
}: DispatchFairnessCardProps) {
  if (!fairness && !readiness?.canReceive) return null;
  const { label, tone } = STANDINGS.get(fairness?.fairnessStanding ?? '') ?? BALANCED;
  const explanation = fairness?.explanation?.trim() || USUAL_EXPLANATION;
  return (
    <View
      accessibilityLabel={`Dispatch readiness: ${label}. ${explanation}`}
      accessible
      style={[styles.card, !compact && styles.apart]}
      testID={testID}
    >
      <View style={styles.top}>
        <Text style={styles.title}>Dispatch readiness</Text>
        <View style={styles.tags}>
          {fairness?.foundingBoostActive ? (
            <ObStatusTag label="Founding boost" onSoft testID={`${testID}-founding`} tone="soft" />
          ) : null}
          <ObStatusTag label={label} onSoft testID={`${testID}-standing`} tone={tone} />
        </View>
      </View>
      <Text style={styles.explanation} testID={`${testID}-explanation`}>
        {explanation}
      </Text>
      {fairness ? (
        <Text style={styles.metrics} testID={`${testID}-metrics`}>
          {loadWords(fairness)}
        </Text>
      ) : null}
    </View>
  );
}

/** "1 active job · 3 in 14d · 0 invites today" */
function loadWords(fairness: DispatchFairness): string {
  return [
    counted(fairness.activeBookingsCount ?? 0, 'active job'),
    `${fairness.recentJobs14dCount ?? 0} in 14d`,
    `${counted(fairness.recentInvites24hCount ?? 0, 'invite')} today`,
  ].join(' · ');
}

const styles = StyleSheet.create({
  card: { ...obBox.soft, gap: spacing.sm },
  apart: { marginTop: spacing.base },
  top: {
    alignItems: 'center',
    columnGap: spacing.sm,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    rowGap: spacing.xs,
  },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs },
  title: { ...obType.label, color: obColors.ink },
  explanation: { ...obType.meta, color: obColors.inkBody },
  metrics: { ...obType.small, color: obColors.inkBody, fontVariant: ['tabular-nums'] },
});
