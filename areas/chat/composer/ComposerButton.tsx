import { Pressable, StyleSheet, View, type PressableProps } from 'react-native';

import type { IconComponent } from '@/components/icons';
import { obRadius, obSize } from '@/components/theme/original-blue';

type ComposerButtonProps = Pick<
  PressableProps,
  'accessibilityHint' | 'aria-busy' | 'aria-expanded' | 'testID'
> & {
  icon: IconComponent;
  label: string;
  color: string;
  /** Of the disc behind the icon. */
  fill?: string;
  disabled?: boolean;
  onPress: () => void;
};

/** A round button of the composer. */
export function ComposerButton({
  icon: Icon,
  label,
  color,
  fill,
  disabled = false,
  onPress,
  ...rest
}: ComposerButtonProps) {
  return (
    <Pressable
      accessibilityLabel={label}
      accessibilityRole="button"
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        { backgroundColor: fill },
        (pressed || (disabled && !fill)) && styles.faint,
      ]}
      {...rest}
    >
      <View aria-hidden>
        <Icon color={color} size={22} />
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    alignItems: 'center',
    borderRadius: obRadius.round,
    height: obSize.target,
    justifyContent: 'center',
    width: obSize.target,
  },
  faint: { opacity: 0.5 },
});
