import { StyleSheet, Text } from 'react-native';

import { obColors, obType, type Appearance } from '@/components/theme/original-blue';
import { borderRadius, colors, spacing, typography } from '@/components/theme/tokens';

type NoticeProps = { text: string; appearance?: Appearance; testID?: string };

/** Something to know before the next step, read out when it appears. */
export function Notice({ text, appearance, testID }: NoticeProps) {
  return (
    <Text
      accessibilityRole="alert"
      accessibilityLiveRegion="polite"
      testID={testID}
      style={[styles.notice, appearance === 'original-blue' && styles.blue]}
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
  blue: { ...obType.meta, color: obColors.ink, backgroundColor: obColors.soft },
});
