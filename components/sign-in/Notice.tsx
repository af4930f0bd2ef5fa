import { StyleSheet, Text } from 'react-native';

import { borderRadius, colors, spacing, typography } from '@/theme/tokens';

/** Something to know before the next step, read out when it appears. */
export function Notice({ text, testID }: { text: string; testID?: string }) {
  return (
    <Text
      accessibilityRole="alert"
      accessibilityLiveRegion="polite"
      testID={testID}
      style={styles.notice}
    >
      {text}
    </Text>
  );
}

const styles = StyleSheet.create({
  notice: {
    ...typography.subhead,
    padding: spacing.md,
    borderRadius: borderRadius.md,
    color: colors.text,
    backgroundColor: colors.wash,
  },
});
