import {
  ActivityIndicator,
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';

import type { IconComponent } from '@/components/icons';
import { obRadius, obSize } from '@/components/theme/original-blue';

type IconButtonProps = Pick<
  PressableProps,
  'accessibilityHint' | 'aria-busy' | 'aria-expanded' | 'testID'
> & {
  icon: IconComponent;
  label: string;
  color: string;
  /** Of the icon; the target is as large as a thumb in any case. */
  size?: number;
  /** Of the disc behind the icon. */
  fill?: string;
  disabled?: boolean;
  /** A spinner stands in place of the icon. */
  isBusy?: boolean;
  onPress: () => void;
  style?: StyleProp<ViewStyle>;
};

/** A button without words. */
export function IconButton({
  icon: Icon,
  label,
  color,
  size = 22,
  fill,
  disabled = false,
  isBusy = false,
  onPress,
  style,
  ...rest
}: IconButtonProps) {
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
        style,
        (pressed || (disabled && !fill)) && styles.faint,
      ]}
      {...rest}
    >
      <View aria-hidden>
        {isBusy ? (
          <ActivityIndicator color={color} size="small" />
        ) : (
          <Icon color={color} size={size} />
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
