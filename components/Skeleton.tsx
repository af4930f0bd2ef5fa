import {
  Animated,
  type DimensionValue,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';

import { borderRadius, borderWidth, colors, spacing } from '@/components/theme/tokens';
import { usePulse } from '@/hooks/usePulse';

type SkeletonProps = {
  width?: DimensionValue;
  height?: DimensionValue;
  borderRadius?: number;
  style?: StyleProp<ViewStyle>;
};

/** Stands in for content while it loads. */
export function Skeleton({
  width,
  height,
  borderRadius: radius = borderRadius.md,
  style,
}: SkeletonProps) {
  const pulse = usePulse();
  return (
    <Animated.View
      style={[styles.bar, { width, height, borderRadius: radius, opacity: pulse(0.4, 1) }, style]}
    />
  );
}

/** One card of a list that is still loading; screens stack several. */
export function SkeletonCard() {
  return (
    <View style={styles.card}>
      <Skeleton width="100%" height={16} borderRadius={borderRadius.sm} />
      <Skeleton width="70%" height={14} borderRadius={borderRadius.sm} style={styles.nextLine} />
      <Skeleton width="40%" height={14} borderRadius={borderRadius.sm} style={styles.nextLine} />
    </View>
  );
}

const styles = StyleSheet.create({
  bar: { backgroundColor: colors.wash },
  card: {
    backgroundColor: colors.surface,
    borderColor: colors.outline,
    borderRadius: borderRadius.lg,
    borderWidth: borderWidth.thin,
    marginBottom: spacing.md,
    padding: spacing.base,
  },
  nextLine: { marginTop: 10 },
});
