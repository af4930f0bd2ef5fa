import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';

import { StripTab } from '@/components/StripTab';
import { borderRadius, colors } from '@/components/theme/tokens';
import { MIN_TOUCH_TARGET } from '@/constants/accessibility';
import { useStripWidth } from '@/hooks/useStripWidth';
import {
  type ChoiceOption,
  SEGMENTED_MAX_FONT_SCALE,
  SEGMENTED_SEGMENT_PADDING,
  SEGMENTED_TRACK_PADDING,
  segmentedLabelFontSize,
  segmentLabelWidth,
} from '@/utils/tab-labels';

type SegmentedControlProps<V extends string> = {
  options: readonly ChoiceOption<V>[];
  selected: string;
  onSelect: (value: V) => void;
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
  testID?: string;
};

/** A choice between two or three modes of one screen. */
export function SegmentedControl<V extends string>({
  options,
  selected,
  onSelect,
  accessibilityLabel,
  style,
  testID,
}: SegmentedControlProps<V>) {
  const { width, fontScale, onLayout } = useStripWidth();
  const fontSize = segmentedLabelFontSize(
    options.map(({ label }) => label),
    segmentLabelWidth(width, options.length),
    fontScale,
  );

  return (
    <View
      accessibilityLabel={accessibilityLabel}
      accessibilityRole="tablist"
      onLayout={onLayout}
      style={[styles.track, style]}
      testID={testID}
    >
      {options.map((option) => {
        const current = option.value === selected;
        return (
          <StripTab
            key={option.value}
            isCurrent={current}
            onPress={() => {
              if (!current) onSelect(option.value);
            }}
            option={option}
            pressedStyle={!current && styles.pressed}
            stripTestID={testID}
            style={[styles.segment, current && styles.currentSegment]}
          >
            <Text
              adjustsFontSizeToFit
              maxFontSizeMultiplier={SEGMENTED_MAX_FONT_SCALE}
              minimumFontScale={0.75}
              numberOfLines={1}
              style={[
                styles.label,
                current && styles.currentLabel,
                { fontSize, lineHeight: fontSize + 4 },
              ]}
            >
              {option.label}
            </Text>
          </StripTab>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  track: {
    backgroundColor: colors.wash,
    borderRadius: borderRadius.full,
    flexDirection: 'row',
    minHeight: MIN_TOUCH_TARGET + 2 * SEGMENTED_TRACK_PADDING,
    padding: SEGMENTED_TRACK_PADDING,
  },
  segment: {
    alignItems: 'center',
    borderRadius: borderRadius.full,
    flex: 1,
    justifyContent: 'center',
    minHeight: MIN_TOUCH_TARGET,
    paddingHorizontal: SEGMENTED_SEGMENT_PADDING,
  },
  currentSegment: { backgroundColor: colors.action },
  pressed: { opacity: 0.6 },
  label: { color: colors.textSecondary, fontWeight: '500', textAlign: 'center' },
  currentLabel: { color: colors.white, fontWeight: '600' },
});
