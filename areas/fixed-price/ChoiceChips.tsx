import { ScrollView, StyleSheet, Text, View } from 'react-native';

import { Chip } from '@/components/Chip';
import { obColors, obRadius, obType } from '@/components/theme/original-blue';
import { spacing } from '@/components/theme/tokens';
import { usePhoneGutter } from '@/hooks/usePhoneGutter';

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
    return (
      <Chip
        key={option.value}
        appearance="original-blue"
        aria-selected={isChosen}
        chosenLook="filled"
        isChosen={isChosen}
        label={option.label}
        onPress={() => onChange(option.value)}
        paddingHorizontal={spacing.md}
        role="radio"
        spoken={`${spoken} ${option.label}`}
        style={[styles.chip, arrangement === 'grid' && styles.gridChip]}
        textStyle={obType.metaStrong}
      />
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
  chip: { borderRadius: obRadius.button, minWidth: 72 },
  gridChip: { flexBasis: '30%', flexGrow: 1 },
});
