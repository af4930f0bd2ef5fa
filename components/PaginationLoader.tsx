import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { colors, spacing, typography } from '@/components/theme/tokens';

type PaginationLoaderProps = { loading: boolean; hasMore: boolean; endLabel?: string };

/** The foot of a paged list. */
export function PaginationLoader({
  loading,
  hasMore,
  endLabel = "You're all caught up",
}: PaginationLoaderProps) {
  if (loading) {
    return (
      <View
        key="loading"
        accessible
        accessibilityLabel="Loading more"
        accessibilityRole="progressbar"
        style={styles.block}
      >
        <ActivityIndicator color={colors.primary} size="small" />
      </View>
    );
  }
  if (hasMore) return null;
  return (
    <View style={styles.block}>
      <Text style={styles.end}>{endLabel}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  block: { alignItems: 'center', paddingVertical: spacing.lg },
  end: { ...typography.bodySmall, color: colors.textTertiary, textAlign: 'center' },
});
