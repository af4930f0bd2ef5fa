import { StyleSheet, View } from 'react-native';

import { PaymentBrandLogo } from '@/areas/payments/PaymentBrandLogo';
import { OptionCard } from '@/components/OptionCard';
import { obColors } from '@/components/theme/original-blue';
import { borderRadius, borderWidth } from '@/components/theme/tokens';
import type { PaymentMethod } from '@/services/payments/payment-methods';

type PaymentMethodCardProps = {
  method: PaymentMethod;
  label: string;
  line: string;
  /** What a screen reader says in place of the label. */
  spoken?: string;
  isChosen: boolean;
  onChoose: () => void;
  testID?: string;
};

/** One way to pay, out of several. */
export function PaymentMethodCard({
  method,
  label,
  line,
  spoken = label,
  isChosen,
  onChoose,
  testID,
}: PaymentMethodCardProps) {
  return (
    <OptionCard
      accessibilityLabel={spoken}
      end={
        <View aria-hidden style={[styles.circle, isChosen && styles.chosenCircle]}>
          {isChosen ? <View style={styles.dot} /> : null}
        </View>
      }
      isChosen={isChosen}
      line={line}
      onPress={onChoose}
      role="radio"
      start={<PaymentBrandLogo brand={method} size={32} />}
      testID={testID}
      title={label}
    />
  );
}

const styles = StyleSheet.create({
  circle: {
    alignItems: 'center',
    borderColor: obColors.inputEdge,
    borderRadius: borderRadius.full,
    borderWidth: borderWidth.thick,
    height: 22,
    justifyContent: 'center',
    width: 22,
  },
  chosenCircle: { borderColor: obColors.action },
  dot: { backgroundColor: obColors.action, borderRadius: borderRadius.full, height: 10, width: 10 },
});
