import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { type Appearance, obColors, obType } from '@/components/theme/original-blue';
import { colors, spacing, typography } from '@/components/theme/tokens';

type RowTextsProps = {
  title: string;
  titleLines?: number;
  subtitle?: string;
  value?: string;
  wrapValue?: boolean;
  right?: ReactNode;
  destructive?: boolean;
  appearance?: Appearance;
};

/** The words of a row and what stands at their end; the two looks arrange them differently. */
export function RowTexts({
  title,
  titleLines,
  subtitle,
  value,
  wrapValue,
  right,
  destructive,
  appearance,
}: RowTextsProps) {
  const blue = appearance === 'original-blue';
  const wrapping = Boolean(wrapValue && value && right == null);
  const maxFontSizeMultiplier = blue || wrapping ? 2 : 1.6;
  const maxLines = blue || wrapping ? undefined : 2;

  const titleText = (
    <Text
      maxFontSizeMultiplier={maxFontSizeMultiplier}
      numberOfLines={titleLines ?? maxLines}
      style={[
        blue ? styles.blueTitle : styles.title,
        blue && !wrapping && styles.blueFilling,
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
        blue && !wrapping && styles.atEnd,
      ]}
    >
      {value}
    </Text>
  ) : null;
  const trailing =
    right == null ? valueText : <View style={[styles.right, blue && styles.atEnd]}>{right}</View>;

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
        <View style={[styles.blueFirstLine, right != null && !subtitle && styles.centred]}>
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
  // What would leave the title less than a third of the line, as large letters do, stands below it.
  blueFirstLine: { alignItems: 'flex-start', flexDirection: 'row', flexWrap: 'wrap' },
  centred: { alignItems: 'center' },
  blueFilling: { flexBasis: '34%', flexGrow: 1, flexShrink: 1 },
  atEnd: { marginLeft: 'auto', paddingLeft: spacing.sm },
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
});
