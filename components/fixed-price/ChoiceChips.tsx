import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';

import { obColors, obRadius, obSize, obType } from '@/theme/original-blue';
import { borderWidth, spacing } from '@/theme/tokens';
import { selectionKeyboard } from '@/utils/selection-keyboard';

type ChoiceChipsProps = {
  title: string;
  /** Read out before each choice. */
  spoken: string;
  options: readonly { value: string; label: string }[];
  value: string | null;
  onChange: (value: string) => void;
  /** One row that scrolls sideways to the edges of the screen, in place of several rows. */
  isStrip?: boolean;
};

export function ChoiceChips({
  title,
  spoken,
  options,
  value,
  onChange,
  isStrip = false,
}: ChoiceChipsProps) {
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
        style={({ pressed }) => [styles.chip, isChosen && styles.chosen, pressed && styles.pressed]}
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
      {isStrip ? (
        <ScrollView
          horizontal
          contentContainerStyle={styles.strip}
          keyboardShouldPersistTaps="handled"
          showsHorizontalScrollIndicator={false}
          style={styles.edgeToEdge}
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
  edgeToEdge: { marginHorizontal: -obSize.gutterNarrow },
  strip: { gap: spacing.sm, paddingHorizontal: obSize.gutterNarrow },
  rows: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  chip: {
    alignItems: 'center',
    backgroundColor: obColors.surface,
    borderColor: obColors.inputEdge,
    borderRadius: obRadius.button,
    borderWidth: borderWidth.thin,
    justifyContent: 'center',
    minHeight: obSize.target,
    minWidth: 64,
    paddingHorizontal: spacing.md,
  },
  chosen: { backgroundColor: obColors.action, borderColor: obColors.action },
  pressed: { opacity: 0.7 },
  text: { ...obType.metaStrong, color: obColors.ink },
  chosenText: { color: obColors.headerInk },
});
