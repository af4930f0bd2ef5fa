import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';

import { TabStrip } from '@/components/TabStrip';
import { type Appearance, obColors, obFont } from '@/components/theme/original-blue';
import { borderWidth, colors, layout, spacing } from '@/components/theme/tokens';
import { useStripWidth } from '@/hooks/useStripWidth';
import {
  type ChoiceOption,
  SEGMENTED_MAX_FONT_SCALE,
  segmentedLabelFontSize,
  wrappingFontScale,
} from '@/utils/tab-labels';

const VIEW_TAB_PADDING = 4;
const VIEW_TAB_UNDERLINE = 3;
const VIEW_TAB_UNDERLINE_INSET = 8;
/** Inter's bold letters, in which the original-blue look writes, are up to 6 per cent wider than reckoned. */
const INTER_RESERVE = 1.06;

type ViewTabsProps<V extends string> = {
  options: readonly ChoiceOption<V>[];
  selected: string;
  onSelect: (value: V) => void;
  accessibilityLabel?: string;
  /** Lets labels take the lines they need instead of one. */
  wrapLabels?: boolean;
  appearance?: Appearance;
  style?: StyleProp<ViewStyle>;
  testID?: string;
};

/** Equal tabs with a line under the current one: the views or filters of one list. */
export function ViewTabs<V extends string>({
  options,
  wrapLabels = false,
  appearance,
  style,
  ...strip
}: ViewTabsProps<V>) {
  const { width, fontScale, onLayout } = useStripWidth();
  const blue = appearance === 'original-blue';
  const labelWidth = width / Math.max(1, options.length) - 2 * VIEW_TAB_PADDING;
  const room = blue ? labelWidth / INTER_RESERVE : labelWidth;
  const labels = options.map(({ label }) => label);
  const fontSize = segmentedLabelFontSize(labels, room, fontScale);
  const labelStyle = blue ? styles.blueLabel : styles.label;
  const currentLabelStyle = blue ? styles.blueCurrentLabel : styles.currentLabel;

  return (
    <TabStrip
      {...strip}
      onLayout={onLayout}
      options={options}
      style={[styles.bar, blue && styles.blueBar, style]}
      tabStyle={() => [styles.tab, wrapLabels && styles.wrappingTab]}
    >
      {({ label }, isCurrent) => (
        <>
          <Text
            maxFontSizeMultiplier={
              wrapLabels ? wrappingFontScale(labels, room, fontSize) : SEGMENTED_MAX_FONT_SCALE
            }
            numberOfLines={wrapLabels ? undefined : 1}
            style={[
              styles.anyLabel,
              isCurrent ? currentLabelStyle : labelStyle,
              { fontSize, lineHeight: fontSize + 6 },
            ]}
          >
            {label}
          </Text>
          {isCurrent ? (
            <View
              style={[styles.underline, blue && styles.blueUnderline]}
              testID="view-tab-underline"
            />
          ) : null}
        </>
      )}
    </TabStrip>
  );
}

const styles = StyleSheet.create({
  bar: {
    borderBottomColor: colors.separator,
    borderBottomWidth: borderWidth.hairline,
    flexDirection: 'row',
  },
  blueBar: { borderBottomColor: obColors.line },
  tab: {
    alignItems: 'center',
    flex: 1,
    justifyContent: 'center',
    minHeight: layout.viewTabsHeight,
    paddingHorizontal: VIEW_TAB_PADDING,
  },
  wrappingTab: { paddingVertical: spacing.xs },
  anyLabel: { maxWidth: '100%', textAlign: 'center' },
  label: { color: colors.textSecondary, fontWeight: '500' },
  currentLabel: { color: colors.text, fontWeight: '600' },
  blueLabel: { color: obColors.inkBody, fontFamily: obFont.regular },
  blueCurrentLabel: { color: obColors.ink, fontFamily: obFont.bold },
  underline: {
    backgroundColor: colors.action,
    borderTopLeftRadius: VIEW_TAB_UNDERLINE,
    borderTopRightRadius: VIEW_TAB_UNDERLINE,
    bottom: 0,
    height: VIEW_TAB_UNDERLINE,
    left: VIEW_TAB_UNDERLINE_INSET,
    position: 'absolute',
    right: VIEW_TAB_UNDERLINE_INSET,
  },
  blueUnderline: { backgroundColor: obColors.action },
});
