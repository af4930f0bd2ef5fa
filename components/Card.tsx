import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { borderRadius, borderWidth, colors, spacing } from '@/theme/tokens';

type CardProps = { children?: ReactNode; padded?: boolean; style?: StyleProp<ViewStyle> };

export function Card({ children, padded = true, style }: CardProps) {
  return <View style={[styles.card, padded && styles.padded, style]}>{children}</View>;
}

const styles = StyleSheet.create({
  card: {
    backgroundColor: colors.surface,
    borderRadius: borderRadius.lg,
    borderWidth: borderWidth.thin,
    borderColor: colors.outline,
  },
  padded: { padding: spacing.base },
});
