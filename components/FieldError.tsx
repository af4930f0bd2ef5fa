import { type StyleProp, StyleSheet, Text, type TextStyle } from 'react-native';

import { type Appearance, obColors, obType } from '@/components/theme/original-blue';
import { colors, typography } from '@/components/theme/tokens';

type FieldErrorProps = {
  text: string | null | undefined;
  appearance?: Appearance;
  /** Lets the field point at this line with `aria-describedby`. */
  nativeID?: string;
  style?: StyleProp<TextStyle>;
  testID?: string;
};

/** What is wrong with a field, in the line below it. Read out when it appears. */
export function FieldError({ text, appearance, nativeID, style, testID }: FieldErrorProps) {
  if (!text) return null;
  return (
    <Text
      accessibilityLiveRegion="polite"
      accessibilityRole="alert"
      maxFontSizeMultiplier={2}
      nativeID={nativeID}
      style={[appearance === 'original-blue' ? styles.blueError : styles.error, style]}
      testID={testID}
    >
      {text}
    </Text>
  );
}

const styles = StyleSheet.create({
  error: { ...typography.footnote, color: colors.error },
  blueError: { ...obType.meta, color: obColors.danger },
});
