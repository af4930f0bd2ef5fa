import { StyleSheet, Text } from 'react-native';

import { colors, typography } from '@/theme/tokens';

/** Why the last step failed, read out when it appears. */
export function FormError({ text, testID }: { text: string; testID?: string }) {
  if (!text) return null;
  return (
    <Text
      accessibilityRole="alert"
      accessibilityLiveRegion="polite"
      testID={testID}
      style={styles.error}
    >
      {text}
    </Text>
  );
}

const styles = StyleSheet.create({ error: { ...typography.subhead, color: colors.error } });
