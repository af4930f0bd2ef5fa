import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import { obColors, obRadius, obSize, obType } from '@/components/theme/original-blue';
import { borderWidth, spacing } from '@/components/theme/tokens';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';
import { selectionKeyboard } from '@/utils/selection-keyboard';

type ChoiceChipsProps = {
  title: string;
  /** Read out before each choice. */
  spoken: string;
  options: readonly { value: string; label: string }[];
  value: string | null;
  onChange: (value: string) => void;
  /** "strip": one row that scrolls sideways to the edges of the screen; "grid": three columns. */
  arrangement: 'strip' | 'grid' | 'rows';
};

export function ChoiceChips({
  title,
  spoken,
  options,
  value,
  onChange,
  arrangement,
}: ChoiceChipsProps) {
  const gutter = usePhoneGutter();
  const chips = options.map((option) => {
    const isChosen = option.value === value;
    const choose = () => onChange(option.value);
    return (
      <Pressable
        key={option.value}
        accessibilityLabel={`${spoken} ${option.label}`}
        accessibilityRole="radio"
        aria-checked={isChosen}
        aria-selected={isChosen}
        onPress={choose}
        style={({ pressed }) => [
          styles.chip,
          arrangement === 'grid' && styles.gridChip,
          isChosen && styles.chosen,
          pressed && styles.pressed,
        ]}
        {...selectionKeyboard(true, choose)}
      >
        <Text style={[styles.text, isChosen && styles.chosenText]}>{option.label}</Text>
      </Pressable>
    );
  });
  return (
    <View accessibilityLabel={title} accessibilityRole="radiogroup" style={styles.group}>
      <Text accessibilityRole="header" style={styles.title}>
        {title}
      </Text>
      {arrangement === 'strip' ? (
        <ScrollView
          horizontal
          contentContainerStyle={[styles.strip, { paddingHorizontal: gutter }]}
          keyboardShouldPersistTaps="handled"
          showsHorizontalScrollIndicator={false}
          style={{ marginHorizontal: -gutter }}
        >
          {chips}
        </ScrollView>
      ) : (
        <View style={styles.rows}>{chips}</View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  group: { gap: spacing.sm },
  title: { ...obType.title, color: obColors.ink },
  strip: { gap: spacing.sm },
  rows: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  chip: {
    alignItems: 'center',
    backgroundColor: obColors.surface,
    borderColor: obColors.inputEdge,
    borderRadius: obRadius.button,
    borderWidth: borderWidth.thin,
    justifyContent: 'center',
    minHeight: obSize.target,
    minWidth: 72,
    paddingHorizontal: spacing.md,
  },
  gridChip: { flexBasis: '30%', flexGrow: 1 },
  chosen: { backgroundColor: obColors.action, borderColor: obColors.action },
  pressed: { opacity: 0.7 },
  text: { ...obType.metaStrong, color: obColors.ink },
  chosenText: { color: obColors.headerInk },
});
