import { StyleSheet, Text, View } from 'react-native';

import { Button } from '@/components/Button';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type RetryNoticeProps = {
  text: string;
  action: string;
  actionLabel?: string;
  onRetry: () => void;
};

/** Something that the picker needs couldn't be read. */
export function RetryNotice({ text, action, actionLabel, onRetry }: RetryNoticeProps) {
  return (
    <View style={styles.notice}>
      <Text accessibilityRole="alert" accessibilityLiveRegion="polite" style={styles.text}>
        {text}
      </Text>
      <Button
        title={action}
        accessibilityLabel={actionLabel}
        onPress={onRetry}
        appearance="original-blue"
        variant="outline"
        size="sm"
        fullWidth={false}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  notice: {
    gap: spacing.sm,
    padding: spacing.md,
    borderRadius: obRadius.card,
    backgroundColor: obColors.oat,
  },
  text: { ...obType.meta, color: obColors.oatInk },
});
