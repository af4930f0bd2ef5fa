import { ActivityIndicator, Pressable, StyleSheet, View, type PressableProps } from 'react-native';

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
  /** A spinner stands in place of the icon. */
  isBusy?: boolean;
  onPress: () => void;
};

/** A round button beside the field in which a message is written. */
export function ComposerButton({
  icon: Icon,
  label,
  color,
  fill,
  disabled = false,
  isBusy = false,
  onPress,
  ...rest
}: ComposerButtonProps) {
  return (
    <Pressable
      accessibilityLabel={label}
      accessibilityRole="button"
      aria-busy={isBusy}
      aria-disabled={disabled || isBusy}
      disabled={disabled || isBusy}
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        { backgroundColor: fill },
        (pressed || (disabled && !fill)) && styles.faint,
      ]}
      {...rest}
    >
      <View aria-hidden>
        {isBusy ? (
          <ActivityIndicator color={color} size="small" />
        ) : (
          <Icon color={color} size={22} />
        )}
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
