import type { ReactNode } from 'react';
import { Pressable, StyleSheet, type StyleProp, type ViewStyle } from 'react-native';

import { obBox, obColors } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type PressCardProps = {
  /** What a screen reader calls it, and says after that. */
  label: string;
  hint?: string;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
  testID?: string;
  children: ReactNode;
};

/** A card of a list that opens what it tells of. */
export const PressCard = ({ label, hint, onPress, style, testID, children }: PressCardProps) => (
  <Pressable
    accessibilityHint={hint}
    accessibilityLabel={label}
    accessibilityRole="button"
    onPress={onPress}
    style={({ pressed }) => [styles.card, style, pressed && styles.pressed]}
    testID={testID}
  >
    {children}
  </Pressable>
);

const styles = StyleSheet.create({
  card: { ...obBox.edged, backgroundColor: obColors.surface, flexGrow: 1, gap: spacing.sm },
  pressed: { opacity: 0.7 },
});
