import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { MIN_TOUCH_TARGET } from '@/constants/accessibility';

export function countLabel(count: number): string {
  return count > 99 ? '99+' : String(count);
}

type HeaderIconButtonProps = {
  label: string;
  count?: number;
  onPress: () => void;
  children: ReactNode;
  testID?: string;
};

/** An icon button of the blue header band, with the number of unread things at its corner. */
export function HeaderIconButton({
  label,
  count = 0,
  onPress,
  children,
  testID,
}: HeaderIconButtonProps) {
  return (
    <Pressable
      accessibilityLabel={count > 0 ? `${label}, ${count} unread` : label}
      accessibilityRole="button"
      onPress={() => onPress()}
      style={({ pressed }) => [styles.button, pressed && styles.pressed]}
      testID={testID}
    >
      {children}
      {count > 0 ? (
        <View style={styles.badge} testID={testID && `${testID}-badge`}>
          <Text style={styles.count}>{countLabel(count)}</Text>
        </View>
      ) : null}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: MIN_TOUCH_TARGET,
    minWidth: MIN_TOUCH_TARGET,
  },
  pressed: { opacity: 0.7 },
  badge: {
    alignItems: 'center',
    backgroundColor: obColors.danger,
    borderColor: obColors.headerInk,
    borderRadius: obRadius.round,
    borderWidth: 2,
    height: 22,
    justifyContent: 'center',
    minWidth: 22,
    paddingHorizontal: spacing.xs,
    pointerEvents: 'none',
    position: 'absolute',
    right: 0,
    top: 2,
  },
  count: { ...obType.count, color: obColors.headerInk, fontVariant: ['tabular-nums'] },
});
