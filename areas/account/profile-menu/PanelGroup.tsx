import { Pressable, StyleSheet, Text } from 'react-native';

import type { AccountMenuGroup, AccountMenuItem } from '@/areas/account/account-menu.types';
import { NamedBox } from '@/components/NamedBox';
import { obColors, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';

type PanelGroupProps = { group: AccountMenuGroup; onClose: () => void };

/** A titled part of the panel's menu. */
export function PanelGroup({ group: { title, items }, onClose }: PanelGroupProps) {
  return (
    <NamedBox accessibilityLabel={`${title} menu`} role="group" style={styles.group}>
      <Text accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
      {items.map((item) => (
        <PanelRow key={item.label} item={item} onClose={onClose} />
      ))}
    </NamedBox>
  );
}

function PanelRow({ item, onClose }: { item: AccountMenuItem; onClose: () => void }) {
  const { label, icon: Icon, value, testID } = item;
  return (
    <Pressable
      accessibilityLabel={value ? `${label}, ${value}` : label}
      accessibilityRole="button"
      onPress={() => {
        onClose();
        item.onPress();
      }}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
      testID={testID && `panel-${testID}`}
    >
      <Icon color={obColors.action} size={22} />
      <Text numberOfLines={2} style={styles.label}>
        {label}
      </Text>
      {value ? (
        <Text numberOfLines={1} style={styles.value}>
          {value}
        </Text>
      ) : null}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  group: { marginTop: spacing.base },
  title: { ...obType.tag, color: obColors.action, marginBottom: spacing.xs },
  row: {
    alignItems: 'center',
    flexDirection: 'row',
    gap: spacing.md,
    minHeight: 48,
    paddingVertical: spacing.xs,
  },
  pressed: { opacity: 0.6 },
  label: { ...obType.bodyStrong, color: obColors.ink, flex: 1 },
  value: { ...obType.meta, color: obColors.inkMuted, flexShrink: 0, maxWidth: '45%' },
});
