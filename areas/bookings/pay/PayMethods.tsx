import { StyleSheet, Text, View } from 'react-native';

import { payWithBalanceLine, PayWithRow } from '@/areas/bookings/pay/PayWithRow';
import type { PayBooking } from '@/areas/bookings/pay/usePayBooking';
import { PaymentBrandLogo } from '@/areas/payments/PaymentBrandLogo';
import type { IconComponent } from '@/components/icons';
import { ListRow } from '@/components/ListRow';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import {
  EXTERNAL_METHOD_LABELS,
  PAYMENT_BRAND_META,
  type PaymentMethod,
} from '@/services/payments/payment-methods';

function markOf(brand: PaymentMethod): IconComponent {
  return function Mark({ size }) {
    return <PaymentBrandLogo brand={brand} size={size} />;
  };
}

const MARKS: Readonly<Record<PaymentMethod, IconComponent>> = {
  wallet: markOf('wallet'),
  card: markOf('card'),
  gcash: markOf('gcash'),
  maya: markOf('maya'),
  qrph: markOf('qrph'),
};

/** How to pay, where there is more than the wallet. */
export function PayMethods({ payment }: { payment: PayBooking }) {
  const { hold, method: current, choose, wallet } = payment;
  if (!hold.hasExternalMethods) {
    return (
      <PayWithRow balance={wallet.balance} onRetry={wallet.readAgain} status={wallet.status} />
    );
  }
  const rows = [
    {
      method: 'wallet' as const,
      title: PAYMENT_BRAND_META.wallet.label,
      line: payWithBalanceLine(wallet.status, wallet.balance),
    },
    ...hold.enabledExternalMethods.map((method) => ({
      method,
      title: EXTERNAL_METHOD_LABELS[method],
      line: 'Pay on the secure checkout page',
    })),
  ];
  return (
    <View accessibilityLabel="Pay with" accessibilityRole="radiogroup" testID="pay-method-picker">
      <Text accessibilityRole="header" style={styles.heading}>
        Pay with
      </Text>
      {rows.map(({ method, title, line }) => (
        <ListRow
          key={method}
          accessibilityLabel={method === 'wallet' ? `${title}, ${line}` : title}
          appearance="original-blue"
          icon={MARKS[method]}
          onPress={() => choose(method)}
          radio
          selected={method === current}
          showChevron={false}
          style={styles.row}
          subtitle={line}
          testID={`pay-method-${method}`}
          title={title}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  heading: { ...obType.title, color: obColors.ink, marginBottom: spacing.sm },
  row: { borderRadius: obRadius.button, paddingHorizontal: spacing.md },
});
