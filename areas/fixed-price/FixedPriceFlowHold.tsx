import { ActivityIndicator, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import type { FixedPriceFlowState } from '@/areas/fixed-price/useFixedPriceFlowGuard';
import { colors } from '@/components/theme/tokens';

type FixedPriceFlowHoldProps = { flow: FixedPriceFlowState; style?: StyleProp<ViewStyle> };

/** Stands where a fixed-price screen would be while it may not show itself. */
export function FixedPriceFlowHold({ flow, style }: FixedPriceFlowHoldProps) {
  if (flow === 'leaving') {
    return <View accessible accessibilityLabel="Opening the request form" style={style} />;
  }
  return (
    <View accessible accessibilityLabel="Loading booking" aria-busy style={[style, styles.centred]}>
      <ActivityIndicator color={colors.primary} size="large" />
    </View>
  );
}

const styles = StyleSheet.create({ centred: { alignItems: 'center', justifyContent: 'center' } });
