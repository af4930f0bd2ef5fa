import type { ReactNode } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { obColors, obSize } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import { useKeyboardShown } from '@/hooks/useKeyboardShown';
import { useActionBarLayout } from '@/hooks/useMeasuredBars';

type BottomActionBarProps = {
  children?: ReactNode;
  direction?: 'row' | 'column';
  bordered?: boolean;
  safeAreaBottom?: boolean;
  style?: StyleProp<ViewStyle>;
  testID?: string;
};

/** The space below the actions. */
export function bottomActionBarPadding(inset: number): number {
  return Number.isFinite(inset) && inset > 0 ? spacing.md + inset : spacing.md;
}

/** What a wide browser window adds to a screen's own footer; a phone adds nothing. */
export function useComputerBarColumn(): StyleProp<ViewStyle> {
  return undefined;
}

/** The main actions of a screen, placed after its scrolling content. */
export function BottomActionBar({
  children,
  direction = 'row',
  bordered = true,
  safeAreaBottom = true,
  style,
  testID,
}: BottomActionBarProps) {
  const insets = useSafeAreaInsets();
  const isKeyboardShown = useKeyboardShown(); // which covers the inset
  const reportHeight = useActionBarLayout();
  const inset = safeAreaBottom && !isKeyboardShown ? insets.bottom : 0;

  return (
    <View
      testID={testID}
      onLayout={reportHeight}
      style={[
        styles.bar,
        { flexDirection: direction, paddingBottom: bottomActionBarPadding(inset) },
        bordered && styles.bordered,
        style,
      ]}
    >
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    alignItems: 'stretch',
    gap: spacing.md,
    paddingTop: spacing.md,
    paddingHorizontal: obSize.gutterNarrow,
    backgroundColor: obColors.surface,
  },
  bordered: { borderTopWidth: borderWidth.hairline, borderTopColor: obColors.line },
});
