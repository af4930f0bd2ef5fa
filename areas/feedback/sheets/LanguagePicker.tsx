import { StyleSheet, Text, View } from 'react-native';

import { Chip } from '@/components/Chip';
import { colors, spacing, typography } from '@/components/theme/tokens';
import { SPOKEN_LANGUAGES, type SpokenLanguage } from '@/services/feedback/voice-feedback.types';

const LABELS: Readonly<Record<SpokenLanguage, string>> = {
  en: 'English',
  tl: 'Tagalog',
  ceb: 'Cebuano',
  other: 'Other',
};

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
      {SPOKEN_LANGUAGES.map((code) => (
        <Chip
          key={code}
          chosenLook="filled"
          disabled={disabled}
          isChosen={code === selected}
          label={LABELS[code]}
          onPress={() => onSelect(code)}
          role="button"
          spoken={`Spoken language ${LABELS[code]}`}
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
