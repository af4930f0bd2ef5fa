import { StyleSheet, Text } from 'react-native';

import {
  cashPaymentSentence,
  useCashPaymentRule,
  type CashAudience,
} from '@/areas/payments/useCashPaymentRule';
import { obColors, obType } from '@/components/theme/original-blue';

/** Says under a price how much of it may be paid in cash. */
export function CashPaymentNote({ audience }: { audience?: CashAudience }) {
  const rule = useCashPaymentRule();
  return (
    <Text style={styles.note} testID="cash-payment-note">
      {cashPaymentSentence(rule, audience)}
    </Text>
  );
}

const styles = StyleSheet.create({ note: { ...obType.small, color: obColors.inkBody } });
