import { StyleSheet, View } from 'react-native';

import { AmountField } from '@/areas/plans/projects/AmountField';
import {
  milestoneDetails,
  readTargetDate,
  type MilestoneEntry,
} from '@/areas/plans/projects/entries';
import { EntryForm, type EntryFormProps } from '@/areas/plans/projects/EntryForm';
import { ColumnInput } from '@/components/ColumnInput';
import { spacing } from '@/components/theme/tokens';
import type { MilestoneDetails } from '@/services/projects/projects.types';

export function MilestoneForm(props: EntryFormProps<MilestoneEntry, MilestoneDetails>) {
  const { edited, entry, onChange, isBusy } = props;
  const spoken = (name: string) => (edited ? `Edit milestone ${name}` : `Milestone ${name}`);
  const field = (name: keyof MilestoneEntry) => ({
    editable: !isBusy,
    onChangeText: (text: string) => onChange({ ...entry, [name]: text }),
    value: entry[name],
  });
  return (
    <EntryForm
      {...props}
      addTitle="Add"
      details={milestoneDetails(entry)}
      noun="milestone"
      spoken={
        edited ? `Edit ${edited.name} milestone planning details` : 'Add milestone planning details'
      }
    >
      <ColumnInput
        {...field('title')}
        accessibilityLabel={spoken('title')}
        maxLength={160}
        placeholder="Milestone (e.g. Foundation)"
      />
      <ColumnInput
        {...field('description')}
        accessibilityLabel={spoken('description')}
        maxLength={2000}
        multiline
        numberOfLines={3}
        placeholder="Optional scope, completion notes, or planning assumptions"
      />
      <View style={styles.pair}>
        <View style={styles.half}>
          <AmountField
            {...field('budget')}
            hint="Planning only. Not a price."
            label="Advisory milestone budget"
            spoken={spoken('advisory budget')}
            what="an advisory amount"
          />
        </View>
        <View style={styles.half}>
          <ColumnInput
            {...field('targetDate')}
            accessibilityLabel={spoken('planning target date')}
            autoCapitalize="none"
            error={
              readTargetDate(entry.targetDate) === 'unusable'
                ? 'Enter a real date as DD/MM/YYYY.'
                : undefined
            }
            hint="A planning target, not a booked date."
            label="Planning target date"
            maxLength={10}
            placeholder="DD/MM/YYYY"
          />
        </View>
      </View>
    </EntryForm>
  );
}

const styles = StyleSheet.create({
  pair: { columnGap: spacing.md, flexDirection: 'row', flexWrap: 'wrap', rowGap: spacing.md },
  half: { flexBasis: 220, flexGrow: 1 },
});
