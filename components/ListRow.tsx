import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';

import { Avatar } from '@/components/Avatar';
import { Check, ChevronRight, type IconComponent } from '@/components/icons';
import { type Appearance, obColors, obType } from '@/theme/original-blue';
import { borderWidth, colors, layout, spacing, typography } from '@/theme/tokens';
import { selectionKeyboard } from '@/utils/selection-keyboard';

const ICON_SIZE = 24;
const PHOTO_SIZE = 48;

type RowPhoto = { uri?: string | null; name?: string; size?: number };

type ListRowProps = {
  title: string;
  subtitle?: string;
  icon?: IconComponent;
  /** Wins over `icon`. */
  photo?: RowPhoto;
  value?: string;
  /** Lets a long value move under the title instead of being cut. */
  wrapValue?: boolean;
  /** Wins over `value`. */
  right?: ReactNode;
  onPress?: () => void;
  showChevron?: boolean;
  destructive?: boolean;
  selected?: boolean;
  /** The row is one choice of a single-choice group. */
  radio?: boolean;
  disabled?: boolean;
  separator?: boolean;
  accessibilityLabel?: string;
  accessibilityHint?: string;
  appearance?: Appearance;
  style?: StyleProp<ViewStyle>;
  testID?: string;
};

/** Where the title of a row starts, from the left edge of the screen. */
export function listRowTextInset({ photo, icon }: Pick<ListRowProps, 'photo' | 'icon'>): number {
  if (photo) return layout.gutter + (photo.size ?? PHOTO_SIZE) + spacing.md;
  return icon ? layout.gutter + ICON_SIZE + spacing.base : layout.gutter;
}

/** The row of the app's menus, settings, details and pickers. */
export function ListRow(props: ListRowProps) {
  const {
    title,
    subtitle,
    value,
    right,
    onPress,
    radio = false,
    selected = false,
    disabled = false,
  } = props;
  const { accessibilityHint, appearance, photo, style, testID } = props;
  const blue = appearance === 'original-blue';
  const pressable = typeof onPress === 'function';
  const label = props.accessibilityLabel ?? [title, subtitle, value].filter(Boolean).join(', ');
  const rowStyle = [
    styles.row,
    blue ? styles.blueRow : styles.plainRow,
    photo && styles.photoRow,
    selected && (blue ? styles.blueSelected : styles.selected),
    disabled && styles.disabled,
  ];

  if (pressable) {
    const press = () => onPress();
    return (
      <Pressable
        accessibilityHint={accessibilityHint}
        accessibilityLabel={label}
        accessibilityRole={radio ? 'radio' : 'button'}
        aria-checked={radio ? selected : undefined}
        // Browsers know no selected button.
        aria-current={!radio && selected ? 'true' : undefined}
        aria-disabled={disabled}
        aria-selected={radio ? undefined : selected}
        disabled={disabled}
        onPress={press}
        style={({ pressed }) => [rowStyle, pressed && styles.pressed, style]}
        testID={testID}
        {...selectionKeyboard(radio && !disabled, press)}
      >
        <RowContent {...props} />
      </Pressable>
    );
  }
  // A switch or a button inside `right` must stay within a screen reader's reach: such a row isn't one element.
  const grouped = right == null;
  return (
    <View
      accessibilityLabel={grouped ? label : undefined}
      accessible={grouped || undefined}
      style={[rowStyle, style]}
      testID={testID}
    >
      <RowContent {...props} />
    </View>
  );
}

function RowContent(props: ListRowProps) {
  const {
    onPress,
    icon: Icon,
    photo,
    destructive = false,
    selected = false,
    separator = true,
    testID,
  } = props;
  const { showChevron = typeof onPress === 'function' } = props;
  const blue = props.appearance === 'original-blue';
  const danger = blue ? obColors.danger : colors.error;
  const iconColor = blue ? obColors.inkBody : colors.textSecondary;
  const inset = listRowTextInset(props) - (blue ? layout.gutter : 0);

  return (
    <>
      {photo ? (
        <View style={styles.photo}>
          <Avatar
            name={photo.name ?? props.title}
            size={photo.size ?? PHOTO_SIZE}
            uri={photo.uri}
          />
        </View>
      ) : Icon ? (
        <View aria-hidden style={styles.icon}>
          <Icon color={destructive ? danger : iconColor} size={ICON_SIZE} />
        </View>
      ) : null}
      <RowTexts {...props} />
      {selected ? (
        <View aria-hidden style={styles.check} testID={testID && `${testID}-check`}>
          <Check color={blue ? obColors.action : colors.action} size={20} />
        </View>
      ) : null}
      {showChevron ? (
        <View aria-hidden style={styles.chevron}>
          <ChevronRight color={blue ? obColors.inputEdge : colors.borderInput} size={20} />
        </View>
      ) : null}
      {separator ? (
        <View
          style={[styles.separator, blue && styles.blueSeparator, { left: inset }]}
          testID={testID && `${testID}-separator`}
        />
      ) : null}
    </>
  );
}

function RowTexts({
  title,
  subtitle,
  value,
  wrapValue,
  right,
  destructive,
  appearance,
}: ListRowProps) {
  const blue = appearance === 'original-blue';
  const wrapping = Boolean(wrapValue && value && right == null);
  const maxFontSizeMultiplier = blue || wrapping ? 2 : 1.6;
  const maxLines = blue || wrapping ? undefined : 2;

  const titleText = (
    <Text
      maxFontSizeMultiplier={maxFontSizeMultiplier}
      numberOfLines={maxLines}
      style={[
        blue ? styles.blueTitle : styles.title,
        blue && !wrapping && styles.filling,
        destructive && { color: blue ? obColors.danger : colors.error },
      ]}
    >
      {title}
    </Text>
  );
  const subtitleText = subtitle ? (
    <Text
      maxFontSizeMultiplier={maxFontSizeMultiplier}
      numberOfLines={maxLines}
      style={[blue ? styles.blueSubtitle : styles.subtitle, styles.secondLine]}
    >
      {subtitle}
    </Text>
  ) : null;
  const valueText = value ? (
    <Text
      maxFontSizeMultiplier={maxFontSizeMultiplier}
      numberOfLines={wrapping ? undefined : 1}
      style={[
        blue ? styles.blueValue : styles.value,
        wrapping ? styles.wrappingValue : styles.cutValue,
      ]}
    >
      {value}
    </Text>
  ) : null;
  const trailing = right == null ? valueText : <View style={styles.right}>{right}</View>;

  if (wrapping) {
    return (
      <View style={[styles.filling, styles.wrappingLine]}>
        <View style={styles.wrappingTexts}>
          {titleText}
          {subtitleText}
        </View>
        {valueText}
      </View>
    );
  }
  if (blue) {
    return (
      <View style={styles.filling}>
        <View style={styles.blueFirstLine}>
          {titleText}
          {trailing}
        </View>
        {subtitleText}
      </View>
    );
  }
  return (
    <>
      <View style={styles.filling}>
        {titleText}
        {subtitleText}
      </View>
      {trailing}
    </>
  );
}

const styles = StyleSheet.create({
  row: {
    alignItems: 'center',
    flexDirection: 'row',
    minHeight: layout.rowMinHeight,
    paddingVertical: spacing.sm,
  },
  photoRow: { minHeight: layout.rowMinHeightWithPhoto },
  plainRow: { paddingLeft: layout.gutter, paddingRight: spacing.md },
  blueRow: { paddingHorizontal: 0 },
  selected: { backgroundColor: colors.actionSoft },
  blueSelected: { backgroundColor: obColors.soft },
  disabled: { opacity: 0.5 },
  pressed: { opacity: 0.6 },
  photo: { marginRight: spacing.md },
  icon: { marginRight: spacing.base, width: ICON_SIZE },
  filling: { flex: 1 },
  title: { ...typography.headline, color: colors.text },
  blueTitle: { ...obType.bodyStrong, color: obColors.ink },
  subtitle: { ...typography.subhead, color: colors.textSecondary },
  blueSubtitle: { ...obType.meta, color: obColors.inkBody },
  secondLine: { marginTop: 2 },
  value: { ...typography.body, color: colors.textSecondary },
  blueValue: { ...obType.body, color: obColors.inkBody },
  // A value keeps its width, but a very long one must not push the title off the row.
  cutValue: { flexShrink: 0, marginLeft: spacing.sm, maxWidth: '65%' },
  blueFirstLine: { alignItems: 'flex-start', flexDirection: 'row' },
  wrappingLine: {
    alignItems: 'center',
    columnGap: spacing.sm,
    flexDirection: 'row',
    flexWrap: 'wrap',
    rowGap: spacing.xs,
  },
  wrappingTexts: { flexShrink: 1, maxWidth: '100%' },
  wrappingValue: { flexShrink: 1, marginLeft: 'auto', maxWidth: '100%', textAlign: 'right' },
  right: { flexShrink: 0, marginLeft: spacing.sm },
  check: { marginLeft: spacing.sm },
  chevron: { marginLeft: spacing.xs },
  separator: {
    backgroundColor: colors.separator,
    bottom: 0,
    height: borderWidth.hairline,
    position: 'absolute',
    right: 0,
  },
  blueSeparator: { backgroundColor: obColors.line },
});
