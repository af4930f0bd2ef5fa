import { Pressable, StyleSheet, Text } from 'react-native';

import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { MIN_TOUCH_TARGET } from '@/constants/accessibility';

type HeaderTextButtonProps = {
  title: string;
  /** What a screen reader says in place of the title. */
  spoken?: string;
  accessibilityHint?: string;
  /** How far the word grows with the person's text size. */
  maxFontScale?: number;
  onPress: () => void;
  testID?: string;
};

/** A button in words at the end of the blue header band. */
export function HeaderTextButton({
  title,
  spoken = title,
  accessibilityHint,
  maxFontScale = 1.2,
  onPress,
  testID,
}: HeaderTextButtonProps) {
  return (
    <Pressable
      accessibilityHint={accessibilityHint}
      accessibilityLabel={spoken}
      accessibilityRole="button"
      onPress={() => onPress()}
      style={({ pressed }) => [styles.button, pressed && styles.pressed]}
      testID={testID}
    >
      <Text maxFontSizeMultiplier={maxFontScale} style={styles.title}>
        {title}
      </Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: MIN_TOUCH_TARGET,
    minWidth: MIN_TOUCH_TARGET,
    paddingHorizontal: spacing.sm,
  },
  pressed: { opacity: 0.7 },
  title: { ...obType.button, color: obColors.headerInk },
});
