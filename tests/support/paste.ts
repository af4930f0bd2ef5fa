import { fireEvent, screen } from '@testing-library/react-native';

type Field = ReturnType<typeof screen.getByTestId>;

/** As a phone does it, which cuts what is pasted at the field's limit. */
export const paste = (field: Field, text: string) =>
  fireEvent.changeText(field, text.slice(0, field.props.maxLength));
