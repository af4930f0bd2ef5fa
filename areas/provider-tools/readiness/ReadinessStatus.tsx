import { useRouter } from 'expo-router';
import { StyleSheet, Text, View } from 'react-native';

import { nextStep, placeToMend } from '@/areas/provider-tools/readiness/checklist';
import { Button } from '@/components/Button';
import { ObStatusTag } from '@/components/ObStatusTag';
import { obBox, obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { ReadinessChecklist } from '@/services/provider/provider-self.types';
import { useAuthStore } from '@/services/session/auth.store';

/** Where somebody stands in one look, with the next thing to do. */
export function ReadinessStatus({ checklist }: { checklist: ReadinessChecklist }) {
  const router = useRouter();
  const role = useAuthStore((state) => state.user?.role);
  const { canReceiveRequests, summary, missing, teamChecking, done } = checklist;
  const step = nextStep(checklist);
  const place = step && placeToMend(step, role);
  return (
    <View style={styles.card} testID="readiness-status-header">
      <ObStatusTag
        label={canReceiveRequests ? 'Ready for requests' : 'Setup in progress'}
        onSoft
        testID="readiness-status-tag"
        tone={canReceiveRequests ? 'success' : 'soft'}
      />
      {summary ? <Text style={styles.summary}>{summary}</Text> : null}
      <Text style={styles.counts}>
        {`${done?.length ?? 0} done, ${missing?.length ?? 0} missing, ${teamChecking?.length ?? 0} being checked`}
      </Text>
      {place ? (
        <Button
          appearance="original-blue"
          onPress={() => router.push(place)}
          testID="readiness-next-step-button"
          title={step.actionLabel || step.title}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { ...obBox.soft, gap: spacing.sm },
  summary: { ...obType.bodyStrong, color: obColors.ink },
  counts: { ...obType.meta, color: obColors.inkBody },
});
