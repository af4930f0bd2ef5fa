import { StyleSheet, View } from 'react-native';

import { AmountField } from '@/areas/plans/projects/AmountField';
import type { ProjectEntry } from '@/areas/plans/projects/entries';
import { ColumnInput } from '@/components/ColumnInput';
import { spacing } from '@/components/theme/tokens';

/** What differs between starting a project and changing its details. */
export type ProjectFieldWords = {
  spoken: Record<keyof ProjectEntry, string>;
  titlePlaceholder?: string;
  descriptionPlaceholder?: string;
  addressHint: string;
  budgetLabel: string;
  budgetHint: string;
};

type ProjectFieldsProps = {
  words: ProjectFieldWords;
  entry: ProjectEntry;
  onChange: (entry: ProjectEntry) => void;
  isLocked: boolean;
};

export function ProjectFields({ words, entry, onChange, isLocked }: ProjectFieldsProps) {
  const field = (name: keyof ProjectEntry) => ({
    accessibilityLabel: words.spoken[name],
    appearance: 'original-blue' as const,
    editable: !isLocked,
    onChangeText: (text: string) => onChange({ ...entry, [name]: text }),
    value: entry[name],
  });
  const { accessibilityLabel: spokenBudget, ...budget } = field('budget');
  return (
    <View style={styles.fields}>
      <ColumnInput
        {...field('title')}
        label="Project title *"
        maxLength={160}
        placeholder={words.titlePlaceholder}
      />
      <ColumnInput
        {...field('description')}
        label="Description"
        maxLength={4000}
        multiline
        numberOfLines={4}
        placeholder={words.descriptionPlaceholder}
      />
      <ColumnInput
        {...field('address')}
        hint={words.addressHint}
        label="Project address"
        maxLength={500}
        placeholder="Purok, barangay or landmark"
      />
      <ColumnInput
        {...field('city')}
        label="City"
        maxLength={100}
        placeholder="City or municipality"
      />
      <AmountField
        {...budget}
        hint={words.budgetHint}
        label={words.budgetLabel}
        spoken={spokenBudget}
        what="an amount"
      />
    </View>
  );
}

const styles = StyleSheet.create({ fields: { gap: spacing.base } });
