import { StyleSheet, Text } from 'react-native';

import { Revealed } from '@/components/RevealingScrollView';
import { obColors, obType, type Appearance } from '@/components/theme/original-blue';
import { colors, typography } from '@/components/theme/tokens';

type FormErrorProps = { text: string; appearance?: Appearance; testID?: string };

/** Why the last step failed. Read out when it appears, and brought out from behind the keyboard. */
export function FormError({ text, appearance, testID }: FormErrorProps) {
  if (!text) return null;
  return (
    <Revealed>
      <Text
        accessibilityRole="alert"
        accessibilityLiveRegion="polite"
        testID={testID}
        style={appearance === 'original-blue' ? styles.blueError : styles.error}
      >
        {text}
      </Text>
    </Revealed>
  );
}

const styles = StyleSheet.create({
  error: { ...typography.subhead, color: colors.error },
  blueError: { ...obType.meta, color: obColors.danger },
});
