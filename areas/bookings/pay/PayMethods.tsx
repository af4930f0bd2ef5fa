import { StyleSheet, Text, View } from 'react-native';

import { payWithBalanceLine, PayWithRow } from '@/areas/bookings/pay/PayWithRow';
import type { Payment } from '@/areas/bookings/pay/usePayBooking';
import { PaymentMethodCard } from '@/areas/payments/PaymentMethodCard';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { EXTERNAL_METHOD_LABELS, PAYMENT_BRAND_META } from '@/services/payments/payment-methods';

const WALLET = PAYMENT_BRAND_META.wallet.label;

/** How to pay: a choice where there is more than the wallet. */
export function PayMethods({ payment }: { payment: Payment }) {
  const { hold, method: current, choose, wallet } = payment;
  if (!hold.hasExternalMethods) {
    return (
      <PayWithRow balance={wallet.balance} onRetry={wallet.readAgain} status={wallet.status} />
    );
  }
  const balance = payWithBalanceLine(wallet.status, wallet.balance);
  return (
    <View
      accessibilityLabel="Pay with"
      accessibilityRole="radiogroup"
      style={styles.methods}
      testID="pay-method-picker"
    >
      <Text accessibilityRole="header" style={styles.heading}>
        Pay with
      </Text>
      <PaymentMethodCard
        isChosen={current === 'wallet'}
        label={WALLET}
        line={balance}
        method="wallet"
        onChoose={() => choose('wallet')}
        spoken={`${WALLET}, ${balance}`}
        testID="pay-method-wallet"
      />
      {hold.enabledExternalMethods.map((method) => (
        <PaymentMethodCard
          key={method}
          isChosen={current === method}
          label={EXTERNAL_METHOD_LABELS[method]}
          line="Pay on the secure checkout page"
          method={method}
          onChoose={() => choose(method)}
          testID={`pay-method-${method}`}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  methods: { gap: spacing.sm },
  heading: { ...obType.title, color: obColors.ink },
});
