import { Pressable, StyleSheet, Text, View } from 'react-native';

import type { RequestActions, RowAction } from '@/areas/requests/request-status/useRequestActions';
import { ChevronRight } from '@/components/icons';
import { obColors, obRadius, obSize, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';

/** What else can be done with the request. */
export function RequestActionRows({ actions }: { actions: RequestActions }) {
  if (actions.rows.length === 0) return null;
  return (
    <View accessibilityLabel="More for this request" accessibilityRole="list">
      {actions.rows.map((row) => (
        <ActionRow key={row.key} isOff={Boolean(row.waits) && actions.isPending} row={row} />
      ))}
    </View>
  );
}

function ActionRow({ row, isOff }: { row: RowAction; isOff: boolean }) {
  const { title, line, icon: Icon, isDestructive = false } = row;
  return (
    <Pressable
      accessibilityHint={line}
      accessibilityLabel={title}
      accessibilityRole="button"
      aria-disabled={isOff}
      disabled={isOff}
      onPress={row.onPress}
      style={({ pressed }) => [styles.row, pressed && styles.pressed, isOff && styles.off]}
      testID={`request-detail-row-${row.key}`}
    >
      <View style={[styles.tile, isDestructive && styles.dangerTile]}>
        <Icon color={isDestructive ? obColors.danger : obColors.action} size={20} />
      </View>
      <View style={styles.words}>
        <Text style={[styles.title, isDestructive && styles.danger]}>{title}</Text>
        {line ? <Text style={styles.line}>{line}</Text> : null}
      </View>
      {isDestructive ? null : <ChevronRight color={obColors.inkMuted} size={20} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    alignItems: 'center',
    borderTopColor: obColors.line,
    borderTopWidth: borderWidth.thin,
    flexDirection: 'row',
    gap: spacing.md,
    minHeight: 64,
    paddingVertical: spacing.sm,
  },
  pressed: { opacity: 0.7 },
  off: { opacity: 0.6 },
  tile: {
    alignItems: 'center',
    backgroundColor: obColors.soft,
    borderRadius: obRadius.button,
    height: obSize.target,
    justifyContent: 'center',
    width: obSize.target,
  },
  dangerTile: {
    backgroundColor: obColors.surface,
    borderColor: obColors.danger,
    borderWidth: borderWidth.thin,
  },
  words: { flex: 1, gap: 2 },
  title: { ...obType.bodyStrong, color: obColors.ink },
  danger: { color: obColors.danger },
  line: { ...obType.small, color: obColors.inkBody },
});
