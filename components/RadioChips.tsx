import { Pressable, StyleSheet, Text, View } from 'react-native';

import { type Appearance, obColors, obType } from '@/components/theme/original-blue';
import { borderRadius, borderWidth, colors, spacing, typography } from '@/components/theme/tokens';
import { MIN_TOUCH_TARGET } from '@/constants/accessibility';
import { selectionKeyboard } from '@/utils/selection-keyboard';

type ChipValue = string | number | boolean;

type RadioChipsProps<V extends ChipValue> = {
  label: string;
  options: readonly { value: V; label: string; testID?: string }[];
  value: V | null;
  onChange: (value: V | null) => void;
  /** A tap on the chosen chip clears the choice. */
  allowClear?: boolean;
  /** Draws no label; it is still read out. */
  hideLabel?: boolean;
  appearance?: Appearance;
};

/** A labelled row of chips of which one is chosen. */
export function RadioChips<V extends ChipValue>({
  label,
  options,
  value,
  onChange,
  allowClear = false,
  hideLabel = false,
  appearance,
}: RadioChipsProps<V>) {
  const blue = appearance === 'original-blue';
  const look = blue ? blueLook : plainLook;
  return (
    <View style={styles.block}>
      {hideLabel ? null : <Text style={look.label}>{label}</Text>}
      <View accessibilityLabel={label} accessibilityRole="radiogroup" style={styles.chips}>
        {options.map((option) => {
          const checked = option.value === value;
          const press = () => onChange(checked && allowClear ? null : option.value);
          return (
            <Pressable
              key={String(option.value)}
              accessibilityLabel={option.label}
              accessibilityRole="radio"
              aria-checked={checked}
              onPress={press}
              testID={option.testID}
              style={({ pressed }) => [
                styles.chip,
                look.chip,
                checked && styles.checkedChip,
                checked && look.checkedChip,
                pressed && styles.pressed,
              ]}
              {...selectionKeyboard(true, press)}
            >
              <Text style={[styles.chipText, look.chipText, checked && look.checkedChipText]}>
                {option.label}
              </Text>
            </Pressable>
          );
        })}
      </View>
    </View>
  );
}

const THICKER = borderWidth.thick - borderWidth.thin;

const styles = StyleSheet.create({
  block: { gap: spacing.sm },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  chip: {
    alignItems: 'center',
    borderRadius: borderRadius.full,
    borderWidth: borderWidth.thin,
    justifyContent: 'center',
    maxWidth: '100%',
    minHeight: MIN_TOUCH_TARGET,
    minWidth: 72,
    paddingHorizontal: spacing.base,
    paddingVertical: spacing.xs,
  },
  // What the border gains the padding loses: checking never changes a chip's size.
  checkedChip: {
    borderWidth: borderWidth.thick,
    paddingHorizontal: spacing.base - THICKER,
    paddingVertical: spacing.xs - THICKER,
  },
  chipText: { fontVariant: ['tabular-nums'], textAlign: 'center' },
  pressed: { opacity: 0.7 },
});

const plainLook = StyleSheet.create({
  label: { ...typography.subhead, color: colors.text, fontWeight: '600' },
  chip: { backgroundColor: colors.surface, borderColor: colors.borderInput },
  checkedChip: { backgroundColor: colors.actionSoft, borderColor: colors.action },
  chipText: { ...typography.subhead, color: colors.text, fontWeight: '500' },
  checkedChipText: { color: colors.actionText, fontWeight: '600' },
});

const blueLook = StyleSheet.create({
  label: { ...obType.title, color: obColors.ink },
  chip: { backgroundColor: obColors.surface, borderColor: obColors.inputEdge },
  checkedChip: { backgroundColor: obColors.soft, borderColor: obColors.action },
  chipText: { ...obType.body, color: obColors.ink },
  checkedChipText: { ...obType.bodyStrong, color: obColors.action },
});
