import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';

import { obColors, type Appearance } from '@/components/theme/original-blue';
import { borderRadius, borderWidth, colors, spacing } from '@/components/theme/tokens';

type CardProps = { children?: ReactNode; appearance?: Appearance; style?: StyleProp<ViewStyle> };

export function Card({ children, appearance, style }: CardProps) {
  return (
    <View style={[styles.card, appearance === 'original-blue' && styles.blue, style]}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    backgroundColor: colors.surface,
    borderRadius: borderRadius.lg,
    borderWidth: borderWidth.thin,
    borderColor: colors.outline,
    padding: spacing.base,
  },
  blue: { borderColor: obColors.line },
});
