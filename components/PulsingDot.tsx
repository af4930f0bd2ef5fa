import { Animated, StyleSheet, View } from 'react-native';

import { borderRadius, colors } from '@/components/theme/tokens';
import { usePulse } from '@/hooks/usePulse';

/** Marks something live. */
export function PulsingDot({ size = 10 }: { size?: number }) {
  const pulse = usePulse();
  return (
    <View aria-hidden style={styles.frame}>
      <Animated.View
        style={{
          backgroundColor: colors.success,
          borderRadius: borderRadius.full,
          height: size,
          opacity: pulse(1, 0.4),
          transform: [{ scale: pulse(1, 1.4) }],
          width: size,
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({ frame: { alignSelf: 'center', padding: 2 } });
