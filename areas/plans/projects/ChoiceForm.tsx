import { StyleSheet } from 'react-native';

import { choiceDetails } from '@/areas/plans/projects/entries';
import { FormActions } from '@/areas/plans/projects/FormActions';
import { ColumnInput } from '@/components/ColumnInput';
import { NamedBox } from '@/components/NamedBox';
import { Revealed } from '@/components/RevealingScrollView';
import { spacing } from '@/components/theme/tokens';
import type { SelectionDetails } from '@/services/projects/projects.types';

const FIELDS = [
  { name: 'category', longest: 80, placeholder: 'Category (e.g. Door)' },
  { name: 'label', longest: 120, placeholder: 'Label (e.g. Material)' },
  { name: 'value', longest: 200, placeholder: 'Value (e.g. Solid oak)' },
  {
    name: 'detail',
    longest: 200,
    placeholder: 'Optional notes, model, finish, or supplier reference',
    lines: { multiline: true, numberOfLines: 3 },
  },
] as const;

type ChoiceFormProps = {
  /** The one that is changed; a new one unless given. */
  edited?: { name: string; onCancel: () => void };
  entry: SelectionDetails;
  onChange: (entry: SelectionDetails) => void;
  onSend: (details: SelectionDetails) => void;
  isBusy: boolean;
};

export function ChoiceForm({ edited, entry, onChange, onSend, isBusy }: ChoiceFormProps) {
  const details = choiceDetails(entry);
  const send = { isReady: details !== null, onPress: () => details && onSend(details) };
  return (
    <Revealed>
      <NamedBox
        accessibilityLabel={edited ? `Edit ${edited.name} choice` : undefined}
        style={styles.form}
      >
        {FIELDS.map(({ name, longest, placeholder, ...field }) => (
          <ColumnInput
            key={name}
            accessibilityLabel={edited ? `Edit choice ${name}` : `Choice ${name}`}
            appearance="original-blue"
            editable={!isBusy}
            maxLength={longest}
            onChangeText={(text) => onChange({ ...entry, [name]: text })}
            placeholder={placeholder}
            value={entry[name]}
            {...('lines' in field ? field.lines : {})}
          />
        ))}
        {edited ? (
          <FormActions
            isBusy={isBusy}
            other={{ title: 'Cancel', spoken: 'Cancel choice editing', onPress: edited.onCancel }}
            send={{ ...send, title: 'Save choice', spoken: 'Save choice details' }}
          />
        ) : (
          <FormActions
            isBusy={isBusy}
            send={{ ...send, title: 'Add choice', spoken: 'Add project choice' }}
          />
        )}
      </NamedBox>
    </Revealed>
  );
}

const styles = StyleSheet.create({ form: { gap: spacing.md } });
