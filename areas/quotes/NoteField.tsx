import { Input, type InputProps } from '@/components/Input';

/** The most that the service keeps of a note on a quote. */
const NOTE_MAX = 300;

type NoteFieldProps = Pick<
  InputProps,
  'label' | 'accessibilityLabel' | 'placeholder' | 'testID'
> & {
  value: string;
  onChange: (text: string) => void;
  disabled: boolean;
};

export const NoteField = ({ value, onChange, disabled, ...field }: NoteFieldProps) => (
  <Input
    {...field}
    appearance="original-blue"
    editable={!disabled}
    hint={`${value.length}/${NOTE_MAX}`}
    maxLength={NOTE_MAX}
    multiline
    numberOfLines={3}
    onChangeText={onChange}
    value={value}
  />
);
