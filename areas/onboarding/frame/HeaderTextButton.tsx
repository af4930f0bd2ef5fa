import { Pressable, StyleSheet, Text } from 'react-native';

import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { MIN_TOUCH_TARGET } from '@/constants/accessibility';

type HeaderTextButtonProps = {
  title: string;
  accessibilityLabel?: string;
  accessibilityHint?: string;
  onPress: () => void;
  testID?: string;
};

/** A word in the blue header that can be pressed. */
export function HeaderTextButton({
  title,
  accessibilityLabel = title,
  accessibilityHint,
  onPress,
  testID,
}: HeaderTextButtonProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel}
      accessibilityHint={accessibilityHint}
      onPress={onPress}
      style={({ pressed }) => [styles.target, pressed && styles.pressed]}
      testID={testID}
    >
      <Text maxFontSizeMultiplier={1.5} style={styles.title}>
        {title}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  target: {
    minWidth: MIN_TOUCH_TARGET,
    minHeight: MIN_TOUCH_TARGET,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: spacing.sm,
  },
  pressed: { opacity: 0.7 },
  title: { ...obType.button, color: obColors.headerInk },
});
