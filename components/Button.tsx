import {
  ActivityIndicator,
  Pressable,
  StyleSheet,
  Text,
  View,
  type StyleProp,
  type TextStyle,
  type ViewStyle,
} from 'react-native';

import type { IconComponent } from '@/components/icons';
import {
  obColors,
  obRadius,
  obSize,
  obType,
  type Appearance,
} from '@/components/theme/original-blue';
import { colors, layout, spacing, typography } from '@/components/theme/tokens';
import { MIN_TOUCH_TARGET } from '@/constants/accessibility';
import { hapticLight } from '@/services/haptics';

export type ButtonVariant =
  'primary' | 'secondary' | 'outline' | 'ghost' | 'tertiary' | 'destructive' | 'destructiveText';

export type ButtonSize = 'sm' | 'md' | 'lg';

export type ButtonProps = {
  title: string;
  /** Stands before the title. */
  icon?: IconComponent;
  onPress: () => void;
  variant?: ButtonVariant;
  appearance?: Appearance;
  size?: ButtonSize;
  disabled?: boolean;
  loading?: boolean;
  /** Stands beside the spinner while `loading`. */
  busyTitle?: string;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  /** False: as wide as its words. */
  fullWidth?: boolean;
  accessibilityLabel?: string;
  accessibilityHint?: string;
  /** Of a button that opens and closes something below it. */
  'aria-expanded'?: boolean;
  testID?: string;
};

/** The widest that a main button is drawn on a wide screen. */
export const COMPUTER_BUTTON_MAX = 360;

type Look = { fill: string; edge?: string; ink: string; spinner: string };

const STANDARD_TEXT: Look = {
  fill: 'transparent',
  ink: colors.actionText,
  spinner: colors.action,
};

const STANDARD_LOOKS: Readonly<Record<ButtonVariant, Look>> = {
  primary: { fill: colors.action, ink: colors.white, spinner: colors.white },
  secondary: { fill: colors.wash, ink: colors.text, spinner: colors.text },
  outline: { ...STANDARD_TEXT, edge: colors.action },
  ghost: STANDARD_TEXT,
  tertiary: STANDARD_TEXT,
  destructive: { fill: colors.danger, ink: colors.white, spinner: colors.white },
  destructiveText: { fill: 'transparent', ink: colors.danger, spinner: colors.danger },
};

const BLUE_TEXT: Look = { fill: 'transparent', ink: obColors.action, spinner: obColors.action };

const BLUE_LOOKS: Readonly<Record<ButtonVariant, Look>> = {
  primary: { fill: obColors.action, ink: obColors.headerInk, spinner: obColors.disabledInk },
  secondary: { fill: obColors.soft, ink: obColors.action, spinner: obColors.disabledInk },
  outline: {
    fill: 'transparent',
    edge: obColors.action,
    ink: obColors.action,
    spinner: obColors.disabledInk,
  },
  ghost: BLUE_TEXT,
  tertiary: BLUE_TEXT,
  destructive: { fill: obColors.danger, ink: obColors.headerInk, spinner: obColors.disabledInk },
  destructiveText: { ...BLUE_TEXT, ink: obColors.danger },
};

/** In the original-blue look these lose their words' colour only, the others turn grey as a whole. */
const PLAIN_VARIANTS: ReadonlySet<ButtonVariant> = new Set([
  'ghost',
  'tertiary',
  'destructiveText',
]);

const STANDARD_FONT_SIZES: Readonly<Record<ButtonSize, number>> = { sm: 14, md: 16, lg: 18 };
const BLUE_FONT_SIZES: Readonly<Record<ButtonSize, number>> = {
  sm: 14,
  md: obType.button.fontSize,
  lg: obType.button.fontSize,
};

function titleStyleOf(
  { appearance, size = 'md', textStyle }: ButtonProps,
  ink: string,
  disabledStyle: TextStyle | undefined,
): TextStyle {
  const isBlue = appearance === 'original-blue';
  const override = StyleSheet.flatten(textStyle) ?? {};
  const title: TextStyle = {
    ...(isBlue ? obType.button : typography.button),
    textAlign: 'center',
    color: ink,
    fontSize: (isBlue ? BLUE_FONT_SIZES : STANDARD_FONT_SIZES)[size],
    ...disabledStyle,
    ...override,
  };
  // A face that is named carries its own weight.
  if (isBlue || override.fontFamily) delete title.fontWeight;
  return title;
}

/** Where the button stands among its neighbours; the rest of a style is about the button itself. */
const PLACEMENT = [
  'alignSelf',
  'flex',
  'flexGrow',
  'flexShrink',
  'flexBasis',
  'position',
  'top',
  'right',
  'bottom',
  'left',
  'start',
  'end',
  'zIndex',
  'margin',
  'marginTop',
  'marginRight',
  'marginBottom',
  'marginLeft',
  'marginStart',
  'marginEnd',
  'marginHorizontal',
  'marginVertical',
] as const satisfies readonly (keyof ViewStyle)[];

function splitPlacement(style: ViewStyle): { placement: ViewStyle; own: ViewStyle } {
  const own: ViewStyle = { ...style };
  const placement: Record<string, unknown> = {};
  for (const key of PLACEMENT) {
    if (key in own) {
      placement[key] = own[key];
      delete own[key];
    }
  }
  const { flex, flexGrow, alignSelf } = placement;
  if (flex || flexGrow || alignSelf === 'stretch') own.flexGrow = 1;
  return { placement, own };
}

export function Button(props: ButtonProps) {
  const {
    title,
    icon: Icon,
    onPress,
    variant = 'primary',
    appearance,
    size = 'md',
    disabled = false,
    loading = false,
    busyTitle,
    fullWidth = true,
    accessibilityLabel,
    accessibilityHint,
    testID,
  } = props;
  const isBlue = appearance === 'original-blue';
  const look = (isBlue ? BLUE_LOOKS : STANDARD_LOOKS)[variant];
  const isOff = disabled || loading;
  const offBox = isBlue ? !PLAIN_VARIANTS.has(variant) && styles.grey : styles.faint;
  const offTitle: TextStyle = isBlue ? { color: obColors.disabledInk } : { opacity: 0.7 };

  const { placement, own } = fullWidth
    ? { placement: null, own: props.style }
    : splitPlacement(StyleSheet.flatten(props.style) ?? {});

  const words = (text: string) => (
    <Text
      style={titleStyleOf(props, look.ink, isOff ? offTitle : undefined)}
      maxFontSizeMultiplier={2}
    >
      {text}
    </Text>
  );

  const button = (
    <Pressable
      onPress={() => {
        void hapticLight();
        onPress();
      }}
      disabled={isOff}
      accessibilityRole="button"
      accessibilityLabel={accessibilityLabel ?? title}
      accessibilityHint={accessibilityHint}
      aria-busy={loading}
      aria-disabled={isOff}
      aria-expanded={props['aria-expanded']}
      testID={testID}
      style={({ pressed }) => [
        styles.box,
        { backgroundColor: look.fill },
        look.edge ? { borderWidth: 1, borderColor: look.edge } : null,
        (isBlue ? blueSizes : standardSizes)[size],
        fullWidth && styles.fullWidth,
        isOff && offBox,
        own,
        pressed && styles.pressed,
      ]}
    >
      {loading ? (
        <View style={styles.beside}>
          <ActivityIndicator size="small" color={look.spinner} />
          {busyTitle ? words(busyTitle) : null}
        </View>
      ) : Icon ? (
        <View style={styles.beside}>
          <Icon color={isOff && isBlue ? obColors.disabledInk : look.ink} size={20} />
          {words(title)}
        </View>
      ) : (
        words(title)
      )}
    </Pressable>
  );
  // The row around it keeps the button from being stretched, wherever its parent aligns it.
  return placement ? <View style={[styles.ownWidth, placement]}>{button}</View> : button;
}

const styles = StyleSheet.create({
  // Two of them in a row share it, and a long title wraps.
  box: {
    alignItems: 'center',
    justifyContent: 'center',
    flexShrink: 1,
    borderRadius: obRadius.button,
  },
  beside: { alignItems: 'center', flexDirection: 'row', gap: spacing.sm },
  fullWidth: { width: '100%' },
  ownWidth: { flexDirection: 'row', maxWidth: '100%' },
  pressed: { opacity: 0.7 },
  faint: { opacity: 0.5 },
  grey: { backgroundColor: obColors.disabled, borderColor: obColors.disabled },
});

const small: ViewStyle = {
  minHeight: MIN_TOUCH_TARGET,
  paddingVertical: spacing.sm,
  paddingHorizontal: spacing.md,
};
const blueMedium: ViewStyle = {
  minHeight: obSize.button,
  paddingVertical: spacing.md,
  paddingHorizontal: spacing.lg,
};

const standardSizes = StyleSheet.create({
  sm: small,
  md: {
    minHeight: layout.buttonHeight.md,
    paddingVertical: spacing.md,
    paddingHorizontal: spacing.lg,
  },
  lg: {
    minHeight: layout.buttonHeight.lg,
    paddingVertical: spacing.base - 2,
    paddingHorizontal: spacing.xl,
  },
});

const blueSizes = StyleSheet.create({ sm: small, md: blueMedium, lg: blueMedium });
