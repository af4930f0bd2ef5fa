import { StyleSheet, Text, View } from 'react-native';

import { Chip } from '@/components/Chip';
import { colors, spacing, typography } from '@/components/theme/tokens';
import type { SpokenLanguage } from '@/services/feedback/voice-feedback.types';

const SPOKEN_LANGUAGE_OPTIONS: readonly { code: SpokenLanguage; label: string }[] = [
  { code: 'en', label: 'English' },
  { code: 'tl', label: 'Tagalog' },
  { code: 'ceb', label: 'Cebuano' },
  { code: 'other', label: 'Other' },
];

type LanguagePickerProps = {
  selected: SpokenLanguage | null;
  disabled: boolean;
  onSelect: (language: SpokenLanguage) => void;
};

/** The language that the tester will speak in: recordings are turned into text. */
export const LanguagePicker = ({ selected, disabled, onSelect }: LanguagePickerProps) => (
  <View style={styles.picker} testID="voice-language-picker">
    <Text style={styles.label}>Spoken language</Text>
    <View style={styles.chips}>
      {SPOKEN_LANGUAGE_OPTIONS.map(({ code, label }) => (
        <Chip
          key={code}
          chosenLook="filled"
          disabled={disabled}
          isChosen={code === selected}
          label={label}
          onPress={() => onSelect(code)}
          role="button"
          spoken={`Spoken language ${label}`}
          testID={`voice-language-${code}`}
        />
      ))}
    </View>
  </View>
);

const styles = StyleSheet.create({
  picker: { gap: spacing.sm },
  label: { ...typography.label, color: colors.text },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
});
