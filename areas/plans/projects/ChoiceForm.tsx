import { choiceDetails } from '@/areas/plans/projects/entries';
import { EntryForm, type EntryFormProps } from '@/areas/plans/projects/EntryForm';
import { ColumnInput } from '@/components/ColumnInput';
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

export function ChoiceForm(props: EntryFormProps<SelectionDetails, SelectionDetails>) {
  const { edited, entry, onChange, isBusy } = props;
  return (
    <EntryForm
      {...props}
      addTitle="Add choice"
      details={choiceDetails(entry)}
      noun="choice"
      spoken={edited ? `Edit ${edited.name} choice` : undefined}
    >
      {FIELDS.map(({ name, longest, placeholder, ...field }) => (
        <ColumnInput
          key={name}
          accessibilityLabel={edited ? `Edit choice ${name}` : `Choice ${name}`}
          editable={!isBusy}
          maxLength={longest}
          onChangeText={(text) => onChange({ ...entry, [name]: text })}
          placeholder={placeholder}
          value={entry[name]}
          {...('lines' in field ? field.lines : {})}
        />
      ))}
    </EntryForm>
  );
}
