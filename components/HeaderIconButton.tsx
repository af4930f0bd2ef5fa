import type { ReactNode } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { MIN_TOUCH_TARGET } from '@/constants/accessibility';
import { TAB_LABEL_MAX_FONT_SCALE } from '@/constants/layout-metrics';

function countLabel(count: number): string {
  return count > 99 ? '99+' : String(count);
}

type HeaderIconButtonProps = {
  label: string;
  /** What a screen reader says in place of the label and the count. */
  spoken?: string;
  count?: number;
  onPress: () => void;
  children: ReactNode;
  testID?: string;
};

/** An icon button of a header, with the number of unread things at its corner. */
export function HeaderIconButton({
  label,
  count = 0,
  spoken = count > 0 ? `${label}, ${count} unread` : label,
  onPress,
  children,
  testID,
}: HeaderIconButtonProps) {
  return (
    <Pressable
      accessibilityLabel={spoken}
      accessibilityRole="button"
      onPress={() => onPress()}
      style={({ pressed }) => [styles.button, pressed && styles.pressed]}
      testID={testID}
    >
      {children}
      {count > 0 ? (
        <View style={styles.badge} testID={testID && `${testID}-badge`}>
          <Text maxFontSizeMultiplier={TAB_LABEL_MAX_FONT_SCALE} style={styles.count}>
            {countLabel(count)}
          </Text>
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
    justifyContent: 'center',
    minHeight: 22,
    minWidth: 22,
    paddingHorizontal: spacing.xs,
    pointerEvents: 'none',
    position: 'absolute',
    right: 0,
    top: 2,
  },
  count: { ...obType.count, color: obColors.headerInk, fontVariant: ['tabular-nums'] },
});
