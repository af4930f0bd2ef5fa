import { StyleSheet, Text, View } from 'react-native';

import { obRadius } from '@/components/theme/original-blue';
import { spacing, statusColors, typography, type StatusTone } from '@/components/theme/tokens';

type StatusPillProps = {
  label: string;
  tone?: StatusTone;
  size?: 'sm' | 'md';
  accessibilityLabel?: string;
};

export function StatusPill({
  label,
  tone = 'neutral',
  size = 'md',
  accessibilityLabel = label,
}: StatusPillProps) {
  // A tone may come from the service's data: one that isn't known is neutral.
  const { fg, bg } = statusColors[tone] ?? statusColors.neutral;
  return (
    <View style={[styles.pill, styles[size], { backgroundColor: bg }]}>
      <Text
        accessibilityLabel={accessibilityLabel}
        style={[styles.label, { color: fg }]}
        numberOfLines={1}
        maxFontSizeMultiplier={1.6}
      >
        {label}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  pill: { alignSelf: 'flex-start', maxWidth: '100%', borderRadius: obRadius.tag },
  md: { paddingHorizontal: spacing.sm + 2, paddingVertical: 3 },
  sm: { paddingHorizontal: spacing.sm, paddingVertical: 2 },
  label: { ...typography.footnote, fontWeight: '600' },
});
