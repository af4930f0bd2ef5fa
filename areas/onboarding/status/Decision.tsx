import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { RETURNED_COPY } from '@/areas/onboarding/returned-copy';
import { waitLine } from '@/areas/onboarding/status/status-words';
import { Button } from '@/components/Button';
import { CircleX } from '@/components/icons';
import { obBox, obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import {
  changesAsked,
  type ApplicationStatus,
} from '@/services/onboarding/provider-joining.service';

type DecisionProps = { application: ApplicationStatus; onApplyAgain: () => void };

/** Why an application came back, and the way to send it again where there is one. */
export function Decision({ application, onApplyAgain }: DecisionProps) {
  const changes = changesAsked(application);
  if (changes)
    return (
      <Card testID="application-changes-card">
        <Text style={styles.label}>{RETURNED_COPY.reasonLabel}</Text>
        <Text style={styles.text}>{changes.reason.trim() || RETURNED_COPY.noReason}</Text>
        <Button
          appearance="original-blue"
          onPress={onApplyAgain}
          size="lg"
          title={RETURNED_COPY.action}
        />
      </Card>
    );
  if (application.status !== 'rejected') return null;
  return (
    <Card testID="application-reason-card">
      <View style={styles.heading}>
        <View aria-hidden>
          <CircleX color={obColors.danger} size={20} />
        </View>
        <Text style={styles.label}>Reason</Text>
      </View>
      <Text style={styles.text}>
        {application.rejectionReason?.trim() || 'No reason was given.'}
      </Text>
      {application.canReapply ? (
        <Button appearance="original-blue" onPress={onApplyAgain} size="lg" title="Apply again" />
      ) : (
        <Text style={styles.text} testID="application-reapply-from">
          {waitLine(application.reapplyFrom)}
        </Text>
      )}
    </Card>
  );
}

const Card = ({ children, testID }: { children: ReactNode; testID: string }) => (
  <View style={styles.card} testID={testID}>
    {children}
  </View>
);

const styles = StyleSheet.create({
  card: { ...obBox.card, ...obBox.edged, gap: spacing.md },
  heading: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm },
  label: { ...obType.bodyStrong, color: obColors.ink },
  text: { ...obType.body, color: obColors.inkBody },
});
