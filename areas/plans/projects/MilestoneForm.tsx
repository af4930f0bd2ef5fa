import { StyleSheet, View } from 'react-native';

import { AmountField } from '@/areas/plans/projects/AmountField';
import {
  milestoneDetails,
  readTargetDate,
  type MilestoneEntry,
} from '@/areas/plans/projects/entries';
import { FormActions } from '@/areas/plans/projects/FormActions';
import { ColumnInput } from '@/components/ColumnInput';
import { NamedBox } from '@/components/NamedBox';
import { Revealed } from '@/components/RevealingScrollView';
import { spacing } from '@/components/theme/tokens';
import type { MilestoneDetails } from '@/services/projects/projects.types';

type MilestoneFormProps = {
  /** The one that is changed; a new one unless given. */
  edited?: { title: string; onCancel: () => void };
  entry: MilestoneEntry;
  onChange: (entry: MilestoneEntry) => void;
  onSend: (details: MilestoneDetails) => void;
  isBusy: boolean;
};

export function MilestoneForm({ edited, entry, onChange, onSend, isBusy }: MilestoneFormProps) {
  const details = milestoneDetails(entry);
  const spoken = (name: string) => (edited ? `Edit milestone ${name}` : `Milestone ${name}`);
  const field = (name: keyof MilestoneEntry) => ({
    editable: !isBusy,
    onChangeText: (text: string) => onChange({ ...entry, [name]: text }),
    value: entry[name],
  });
  const send = { isReady: details !== null, onPress: () => details && onSend(details) };
  return (
    <Revealed>
      <NamedBox
        accessibilityLabel={
          edited
            ? `Edit ${edited.title} milestone planning details`
            : 'Add milestone planning details'
        }
        style={styles.form}
      >
        <ColumnInput
          {...field('title')}
          accessibilityLabel={spoken('title')}
          appearance="original-blue"
          maxLength={160}
          placeholder="Milestone (e.g. Foundation)"
        />
        <ColumnInput
          {...field('description')}
          accessibilityLabel={spoken('description')}
          appearance="original-blue"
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
              appearance="original-blue"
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
        {edited ? (
          <FormActions
            isBusy={isBusy}
            other={{
              title: 'Cancel',
              spoken: 'Cancel milestone editing',
              onPress: edited.onCancel,
            }}
            send={{ ...send, title: 'Save milestone', spoken: 'Save milestone details' }}
          />
        ) : (
          <FormActions
            isBusy={isBusy}
            send={{ ...send, title: 'Add', spoken: 'Add project milestone' }}
          />
        )}
      </NamedBox>
    </Revealed>
  );
}

const styles = StyleSheet.create({
  form: { gap: spacing.md },
  pair: { columnGap: spacing.md, flexDirection: 'row', flexWrap: 'wrap', rowGap: spacing.md },
  half: { flexBasis: 220, flexGrow: 1 },
});
