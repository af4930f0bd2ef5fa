import { StyleSheet, Text, View } from 'react-native';

import { type DsrFlow, requestReference } from '@/areas/legal/data-rights/data-rights-words';
import { Button } from '@/components/Button';
import { CheckCircle2 } from '@/components/icons';
import { LiveBox } from '@/components/LiveBox';
import { obBox, obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { DataSubjectRequest } from '@/services/legal/compliance.service';
import { formatDate } from '@/utils/manila-date';

type RequestReceivedProps = {
  flow: DsrFlow;
  /** Null when the service said nothing more than yes. */
  request: DataSubjectRequest | null;
  onDone: () => void;
};

export function RequestReceived({ flow, request, onDone }: RequestReceivedProps) {
  const due = formatDate(request?.dueAt);
  return (
    <View style={styles.block}>
      <CheckCircle2 color={obColors.successInk} size={40} />
      <LiveBox style={styles.head}>
        <Text accessibilityRole="header" style={styles.title}>
          Request received
        </Text>
        <Text style={styles.words}>{flow.title}</Text>
      </LiveBox>
      {request ? (
        <View accessible style={styles.reference}>
          <Text style={styles.label}>Reference number</Text>
          <Text selectable style={styles.number}>
            {requestReference(request)}
          </Text>
        </View>
      ) : null}
      <Text style={styles.words}>
        {due ? `Our current target response date is ${due}. ` : ''}
        Track the request below; the DPO may also contact you through your registered details if
        more information or a secure delivery method is needed.
      </Text>
      <Text style={styles.words}>
        {request ? 'Keep this reference number for your records. ' : ''}
        You can submit another request at any time.
      </Text>
      <Button appearance="original-blue" onPress={onDone} style={styles.done} title="Done" />
    </View>
  );
}

const styles = StyleSheet.create({
  block: {
    alignItems: 'center',
    alignSelf: 'center',
    gap: spacing.base,
    maxWidth: 760,
    width: '100%',
  },
  head: { alignItems: 'center', gap: spacing.xs },
  title: { ...obType.titleLarge, color: obColors.ink, textAlign: 'center' },
  words: { ...obType.body, color: obColors.inkBody, textAlign: 'center' },
  reference: { ...obBox.soft, alignItems: 'center', gap: spacing.xs, width: '100%' },
  label: { ...obType.meta, color: obColors.inkBody },
  number: { color: obColors.ink, fontFamily: 'monospace', fontSize: 22, lineHeight: 28 },
  done: { width: '100%' },
});
