import { Animated, StyleSheet, View } from 'react-native';

import { borderRadius, colors } from '@/components/theme/tokens';
import { usePulse } from '@/hooks/usePulse';

type PulsingDotProps = { size?: number; color?: string; testID?: string };

/** Marks something live. */
export function PulsingDot({ size = 10, color = colors.success, testID }: PulsingDotProps) {
  const pulse = usePulse();
  return (
    <View aria-hidden style={styles.frame} testID={testID}>
      <Animated.View
        style={{
          backgroundColor: color,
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
