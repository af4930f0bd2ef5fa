import { StyleSheet, Text, type StyleProp, type TextStyle } from 'react-native';

import {
  cashPaymentSentence,
  useCashPaymentRule,
  type CashAudience,
} from '@/areas/payments/useCashPaymentRule';
import { obColors, obType } from '@/components/theme/original-blue';

type CashPaymentNoteProps = { audience?: CashAudience; style?: StyleProp<TextStyle> };

/** Says under a price how much of it may be paid in cash. */
export function CashPaymentNote({ audience, style }: CashPaymentNoteProps) {
  const rule = useCashPaymentRule();
  return (
    <Text style={[styles.note, style]} testID="cash-payment-note">
      {cashPaymentSentence(rule, audience)}
    </Text>
  );
}

export default CashPaymentNote;

const styles = StyleSheet.create({ note: { ...obType.small, color: obColors.inkBody } });
