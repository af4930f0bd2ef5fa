import { StyleSheet, Text, View } from 'react-native';

import { payoutWords } from '@/areas/earnings/withdraw/payout-row';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing, type StatusTone } from '@/components/theme/tokens';
import type { Payout } from '@/services/payments/payout.types';

const TONE_COLOURS: Readonly<Record<StatusTone, string>> = {
  warning: obColors.oatInk,
  info: obColors.action,
  action: obColors.action,
  success: obColors.successInk,
  danger: obColors.danger,
  neutral: obColors.inkBody,
};

type PayoutRowProps = { payout: Payout; last: boolean };

/** One withdrawal, and how far it is. */
export function PayoutRow({ payout, last }: PayoutRowProps) {
  const words = payoutWords(payout);
  const { fee, status } = words;
  const testID = `payout-${payout.id}`;
  return (
    <View
      accessibilityLabel={words.spoken}
      accessible
      style={[styles.row, !last && styles.divided]}
      testID={testID}
    >
      {fee ? <Text style={styles.small}>Requested amount</Text> : null}
      <Text style={styles.amount}>{words.amount}</Text>
      <View style={styles.status}>
        <View
          style={[styles.dot, { backgroundColor: TONE_COLOURS[status.tone] }]}
          testID={`${testID}-dot`}
        />
        <Text style={styles.statusWord}>{status.label}</Text>
      </View>
      <Text style={styles.line}>{words.where}</Text>
      {fee ? (
        <View style={styles.fee}>
          <Text style={styles.line}>{fee.fee}</Text>
          <Text style={styles.line}>{fee.received}</Text>
        </View>
      ) : null}
      {words.reference ? (
        <Text selectable style={styles.line}>
          {words.reference}
        </Text>
      ) : null}
      {words.check ? <Text style={styles.line}>{words.check}</Text> : null}
      {words.reason ? <Text style={[styles.line, styles.reason]}>{words.reason}</Text> : null}
      {words.returned ? <Text style={styles.line}>{words.returned}</Text> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { gap: spacing.xs, paddingVertical: spacing.base },
  divided: { borderBottomColor: obColors.line, borderBottomWidth: borderWidth.thin },
  amount: { ...obType.titleLarge, color: obColors.ink, fontVariant: ['tabular-nums'] },
  status: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm },
  dot: { borderRadius: obRadius.round, height: 8, width: 8 },
  statusWord: { ...obType.bodyStrong, color: obColors.ink, flexShrink: 1 },
  small: { ...obType.small, color: obColors.inkBody },
  line: { ...obType.meta, color: obColors.inkBody },
  fee: {
    alignSelf: 'flex-start',
    backgroundColor: obColors.card,
    borderRadius: obRadius.field,
    marginVertical: spacing.xs,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
  },
  reason: { color: obColors.danger },
});
