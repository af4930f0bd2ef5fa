import { type StyleProp, StyleSheet, Text, type ViewStyle } from 'react-native';

import { TabStrip } from '@/components/TabStrip';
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
  style,
  ...strip
}: SegmentedControlProps<V>) {
  const { width, fontScale, onLayout } = useStripWidth();
  const fontSize = segmentedLabelFontSize(
    options.map(({ label }) => label),
    segmentLabelWidth(width, options.length),
    fontScale,
  );

  return (
    <TabStrip
      {...strip}
      onLayout={onLayout}
      options={options}
      style={[styles.track, style]}
      tabStyle={(isCurrent) => [styles.segment, isCurrent && styles.currentSegment]}
    >
      {({ label }, isCurrent) => (
        <Text
          adjustsFontSizeToFit
          maxFontSizeMultiplier={SEGMENTED_MAX_FONT_SCALE}
          minimumFontScale={0.75}
          numberOfLines={1}
          style={[
            styles.label,
            isCurrent && styles.currentLabel,
            { fontSize, lineHeight: fontSize + 4 },
          ]}
        >
          {label}
        </Text>
      )}
    </TabStrip>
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
  label: { color: colors.textSecondary, fontWeight: '500', textAlign: 'center' },
  currentLabel: { color: colors.white, fontWeight: '600' },
});
