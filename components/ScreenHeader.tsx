import {
  createContext,
  createElement,
  useContext,
  type ComponentType,
  type ReactNode,
} from 'react';
import { Pressable, StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { BandTitle } from '@/components/BandTitle';
import { ChevronLeft } from '@/components/icons';
import { obColors, type Appearance } from '@/components/theme/original-blue';
import { borderWidth, colors, layout, spacing, typography } from '@/components/theme/tokens';
import { MIN_TOUCH_TARGET } from '@/constants/accessibility';
import { useSafeBack } from '@/hooks/useSafeBack';
import { useScreenFocused } from '@/hooks/useScreenFocused';
import { StatusBar } from '@/platform/status-bar';

export type ScreenHeaderProps = {
  title?: string;
  onBack?: () => void;
  /** Without `onBack`: where back leads when there is no previous screen. */
  fallback?: string;
  backLabel?: string;
  right?: ReactNode;
  /** "large" is for the roots of tabs: no back control. */
  variant?: 'default' | 'large';
  bordered?: boolean;
  style?: StyleProp<ViewStyle>;
  testID?: string;
  appearance?: Appearance;
  /** Names the parts of the signed-in shell's header. */
  shellIdPrefix?: string;
};

/** The signed-in shell puts its own header here: screens inside it draw that one, with the same properties. */
export const SignedInHeaderContext = createContext<ComponentType<ScreenHeaderProps> | null>(null);

export function ScreenHeader(props: ScreenHeaderProps) {
  return createElement(useContext(SignedInHeaderContext) ?? StandardHeader, props);
}

/** For those who have no shell of their own: the same blue, without its bell and profile. */
export const BlueScreenHeader = (props: ScreenHeaderProps) => (
  <StandardHeader {...props} appearance="original-blue" />
);

function StandardHeader({
  title,
  onBack,
  fallback,
  backLabel = 'Back',
  right,
  variant = 'default',
  bordered = variant !== 'large',
  style,
  testID,
  appearance,
}: ScreenHeaderProps) {
  const insets = useSafeAreaInsets();
  const isFocused = useScreenFocused();
  const goBack = useSafeBack(fallback ?? '');
  const isBlue = appearance === 'original-blue';
  const isLarge = variant === 'large';
  const titleType = isLarge ? typography.largeTitle : typography.headline;
  const topInset = Math.max(insets.top, 0);
  const ink = isBlue ? obColors.headerInk : colors.text;
  // Both may come from route parameters, so their kind is looked at.
  const ownBack = typeof onBack === 'function' ? onBack : null;
  const back = ownBack ?? (typeof fallback === 'string' ? goBack : null);
  const hasBack = !isLarge && back !== null;

  return (
    <View
      testID={testID}
      style={[
        styles.bar,
        { height: layout.headerHeight + topInset, paddingTop: topInset },
        isBlue && styles.blueBar,
        bordered && styles.bordered,
        style,
      ]}
    >
      {isFocused ? <StatusBar style={isBlue ? 'light' : 'dark'} /> : null}
      {hasBack ? (
        <Pressable
          onPress={() => back()}
          hitSlop={6}
          accessibilityRole="button"
          accessibilityLabel={backLabel}
          testID={testID && `${testID}-back`}
          style={({ pressed }) => [styles.back, pressed && styles.pressed]}
        >
          <ChevronLeft size={24} color={ink} />
        </Pressable>
      ) : null}
      {isBlue ? (
        <View style={[styles.title, !hasBack && styles.titleAtGutter]}>
          <BandTitle lines={1} title={title ?? ''} />
        </View>
      ) : (
        <Text
          style={[styles.title, titleType, { color: ink }, !hasBack && styles.titleAtGutter]}
          numberOfLines={1}
          maxFontSizeMultiplier={1.5}
          accessibilityRole="header"
        >
          {title}
        </Text>
      )}
      {right ? <View style={styles.right}>{right}</View> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingLeft: spacing.xs,
    backgroundColor: colors.surface,
  },
  blueBar: { backgroundColor: obColors.blue },
  bordered: { borderBottomWidth: borderWidth.hairline, borderBottomColor: colors.separator },
  back: {
    width: MIN_TOUCH_TARGET,
    height: MIN_TOUCH_TARGET,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { opacity: 0.7 },
  title: { flex: 1, marginRight: spacing.base },
  titleAtGutter: { marginLeft: spacing.md },
  right: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs, marginRight: spacing.sm },
});
