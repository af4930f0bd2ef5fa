import { StyleSheet, View } from 'react-native';
import Svg from 'react-native-svg';

import { PAYMENT_BRAND_META, type PaymentBrand } from '@/services/payments/payment-methods';
import { entryOf } from '@/utils/code-words';

type PaymentBrandLogoProps = { brand: PaymentBrand; size?: number };

/** A picture beside the name of a way to pay: the row that holds it says the name. */
export function PaymentBrandLogo({ brand, size = 32 }: PaymentBrandLogoProps) {
  const method = entryOf(PAYMENT_BRAND_META, brand);
  return (
    <View
      aria-hidden
      style={[styles.box, { width: size, height: size }]}
      testID={`payment-brand-logo-${brand}`}
    >
      {method ? (
        <Svg width={size} height={size} viewBox="0 0 36 36">
          <method.mark primary={method.primaryColor} secondary={method.secondaryColor} />
        </Svg>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({ box: { alignItems: 'center', justifyContent: 'center' } });
