import type { ReactNode } from 'react';
import { StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { FixedPriceFlowHold } from '@/areas/fixed-price/FixedPriceFlowHold';
import { useFixedPriceFlowGuard } from '@/areas/fixed-price/useFixedPriceFlowGuard';
import { obColors } from '@/components/theme/original-blue';

type FixedPriceGateProps = {
  /** The booking is made: nothing of the draft is left to show while the next screen comes. */
  isDone?: boolean;
  children: ReactNode;
};

/** Shows a step of the fixed-price booking only while services are booked that way. */
export function FixedPriceGate({ isDone = false, children }: FixedPriceGateProps) {
  const flow = useFixedPriceFlowGuard();
  const { top } = useSafeAreaInsets();
  if (flow === 'stay' && !isDone) return children;
  return (
    <FixedPriceFlowHold
      flow={isDone ? 'checking' : flow}
      style={[styles.screen, { paddingTop: top }]}
    />
  );
}

const styles = StyleSheet.create({ screen: { backgroundColor: obColors.surface, flex: 1 } });
