import { type ReactNode, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';

import { Chip } from '@/components/Chip';
import { obColors, obSize, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import type { ChoiceOption } from '@/utils/tab-labels';

const FADE_STRIPES = [0.25, 0.5, 0.75, 0.92];

/** Whether pills lie beyond the right end of what is visible; true as long as nothing is measured. */
export function pillRowHasMoreRight(visible: number, content: number, offset: number): boolean {
  if (visible === 0 || content === 0) return true;
  return offset + visible < content - 1;
}

type ObPillRowProps<V extends string> = {
  options: readonly ChoiceOption<V>[];
  selected: string;
  /** Called on every tap, also on the selected pill. */
  onSelect: (value: V) => void;
  accessibilityLabel: string;
  gutter: number;
  /** Stays at the right end while the pills scroll. */
  trailing?: ReactNode;
  testID?: string;
};

/** A scrolling row of pills that chooses a view or a sort order. */
export function ObPillRow<V extends string>({
  options,
  selected,
  onSelect,
  accessibilityLabel,
  gutter,
  trailing,
  testID,
}: ObPillRowProps<V>) {
  const [visible, setVisible] = useState(0);
  const [content, setContent] = useState(0);
  const [offset, setOffset] = useState(0);
  const hasTrailing = trailing != null && trailing !== false;
  const part = (name: string) => testID && `${testID}-${name}`;

  const pills = (
    <ScrollView
      accessibilityLabel={accessibilityLabel}
      accessibilityRole="tablist"
      contentContainerStyle={[
        styles.pills,
        { paddingLeft: gutter, paddingRight: hasTrailing ? spacing.sm : gutter },
      ]}
      horizontal
      showsHorizontalScrollIndicator={false}
      style={hasTrailing ? styles.scrollPart : styles.scroll}
      testID={testID}
      {...(hasTrailing && {
        onContentSizeChange: setContent,
        onLayout: ({ nativeEvent }) => setVisible(nativeEvent.layout.width),
        onScroll: ({ nativeEvent }) => setOffset(nativeEvent.contentOffset.x),
        scrollEventThrottle: 32,
      })}
    >
      {options.map(({ value, label }) => (
        <Chip
          key={value}
          appearance="original-blue"
          isChosen={value === selected}
          label={label}
          onPress={() => onSelect(value)}
          oneLine
          paddingHorizontal={spacing.base + 1}
          role="tab"
          style={styles.pill}
          testID={part(value)}
          textStyle={obType.label}
        />
      ))}
    </ScrollView>
  );

  if (!hasTrailing) return pills;
  return (
    <View style={styles.frame}>
      {pills}
      <View style={[styles.end, { paddingRight: gutter }]} testID={part('end')}>
        {pillRowHasMoreRight(visible, content, offset) ? (
          <View aria-hidden style={styles.fade} testID={part('fade')}>
            {FADE_STRIPES.map((opacity) => (
              <View key={opacity} style={[styles.stripe, { opacity }]} />
            ))}
          </View>
        ) : null}
        {pillRowHasMoreRight(visible, content, 0) ? (
          <View aria-hidden style={styles.edge} testID={part('edge')} />
        ) : null}
        {trailing}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { flexDirection: 'row' },
  scroll: { flexGrow: 0, flexShrink: 0 },
  scrollPart: { flex: 1 },
  pills: { gap: spacing.sm, paddingVertical: spacing.xs },
  pill: { minWidth: obSize.target },
  end: {
    alignItems: 'center',
    backgroundColor: obColors.surface,
    flexDirection: 'row',
    gap: spacing.sm,
    paddingVertical: spacing.xs,
  },
  fade: {
    bottom: 0,
    flexDirection: 'row',
    left: -32,
    pointerEvents: 'none',
    position: 'absolute',
    top: 0,
    width: 32,
  },
  stripe: { backgroundColor: obColors.surface, flex: 1 },
  // With the block's own padding it ends 6 short of the block's top and bottom.
  edge: { alignSelf: 'stretch', backgroundColor: obColors.line, marginVertical: 2, width: 1 },
});
