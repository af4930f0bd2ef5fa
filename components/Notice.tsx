import { StyleSheet, Text } from 'react-native';

import { obColors, obType } from '@/components/theme/original-blue';
import { borderRadius, spacing } from '@/components/theme/tokens';

/** Something to know before the next step, read out when it appears. */
export const Notice = ({ text, testID }: { text: string; testID?: string }) => (
  <Text
    accessibilityRole="alert"
    accessibilityLiveRegion="polite"
    testID={testID}
    style={styles.notice}
  >
    {text}
  </Text>
);

const styles = StyleSheet.create({
  notice: {
    ...obType.meta,
    backgroundColor: obColors.soft,
    borderRadius: borderRadius.md,
    color: obColors.ink,
    padding: spacing.md,
  },
});
