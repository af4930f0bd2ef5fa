import { Pressable, StyleSheet } from 'react-native';

import { X } from '@/components/icons';
import { obColors } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { MIN_TOUCH_TARGET } from '@/constants/accessibility';

type RemoveButtonProps = { label: string; onPress: () => void; disabled?: boolean };

/** The "×" in the corner of something that can be taken away. */
export function RemoveButton({ label, onPress, disabled = false }: RemoveButtonProps) {
  return (
    <Pressable
      accessibilityLabel={label}
      accessibilityRole="button"
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [styles.button, (pressed || disabled) && styles.pressed]}
    >
      <X color={obColors.inkBody} size={20} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  // Its target reaches into the padding around it, so that it makes no row higher.
  button: {
    alignItems: 'center',
    height: MIN_TOUCH_TARGET,
    justifyContent: 'center',
    marginBottom: -spacing.md,
    marginRight: -spacing.md,
    marginTop: -spacing.md,
    width: MIN_TOUCH_TARGET,
  },
  pressed: { opacity: 0.7 },
});
