import { fireEvent, render, screen } from '@testing-library/react-native';
import { useState } from 'react';

import { Input } from '@/components/Input';
import { OTPInput } from '@/components/OTPInput';
import { PhoneInput } from '@/components/PhoneInput';
import { colors } from '@/components/theme/tokens';
import { normalizePhilippineMobile, phoneFieldText } from '@/utils/philippine-mobile';

describe('Input', () => {
  test('shows its error in place of the hint, and its edge tells focus and error apart', () => {
    const view = render(<Input label="Name" hint="As on your ID" error="" />);
    expect(screen.getByText('As on your ID')).toBeOnTheScreen();

    view.rerender(<Input label="Name" hint="As on your ID" error="Enter your name." />);
    expect(screen.queryByText('As on your ID')).toBeNull();
    expect(screen.getByRole('alert')).toHaveTextContent('Enter your name.');

    fireEvent(screen.getByLabelText('Name'), 'focus');
    expect(screen.getByLabelText('Name')).toHaveStyle({
      borderWidth: 2,
      borderColor: colors.error,
      paddingHorizontal: 15,
    });
  });

  test("speaks the caller's label when there is one and says that it can't be edited", () => {
    render(<Input label="Amount" accessibilityLabel="Amount in pesos" editable={false} />);
    expect(screen.getByLabelText('Amount in pesos')).toBeDisabled();
  });
});

describe('OTPInput', () => {
  function Code({ length, error }: { length?: number; error?: boolean }) {
    const [code, setCode] = useState('');
    return <OTPInput value={code} onChange={setCode} length={length} error={error} />;
  }
  const field = () => screen.getByLabelText(/^Enter \d-digit code$/);

  test('keeps digits only and says how many there are', () => {
    render(<Code length={4} />);
    fireEvent.changeText(field(), '1 2-3');
    expect(
      screen.getByLabelText('Verification code input, 3 of 4 digits entered'),
    ).toBeOnTheScreen();
    fireEvent.changeText(field(), '98765');
    expect(field().props.value).toBe('9876');
  });

  test('leaves room for what is pasted between the digits, and tells of each code once', () => {
    const onChange = jest.fn();
    render(<OTPInput value="123456" onChange={onChange} />);
    expect(field().props.maxLength).toBeUndefined();
    fireEvent.changeText(field(), '1234567');
    expect(onChange).not.toHaveBeenCalled();
    fireEvent.changeText(field(), '987-654');
    expect(onChange.mock.calls).toEqual([['987654']]);
  });

  test('marks the next cell while it has the focus, and wrong cells only where nothing is entered', () => {
    render(<Code error />);
    fireEvent(field(), 'focus');
    fireEvent.changeText(field(), '12');
    const cell = (index: number) =>
      screen.getByTestId(`otp-cell-${index}`, { includeHiddenElements: true });
    expect(cell(1)).toHaveStyle({ borderColor: colors.primary, borderWidth: 1 });
    expect(cell(2)).toHaveStyle({ borderColor: colors.error, borderWidth: 2 });
    expect(cell(3)).toHaveStyle({ borderColor: colors.error, borderWidth: 1 });
  });
});

describe('PhoneInput', () => {
  test.each([
    ['0917 123 456', '0917123456'],
    ['0917 123 4567', '9171234567'],
    ['+63 (917) 123-4567', '9171234567'],
    ['63917.123.4567', '9171234567'],
    ['\u202A+63 (0)917\u2011123\u20134567\u202C', '9171234567'],
    ['632171234567', '632171234567'],
    ['+', '+'],
  ])('shows %s as %s', (typed, shown) => {
    expect(phoneFieldText(typed)).toBe(shown);
  });

  test.each([
    ['+63 917 123 4567', '+639171234567'],
    ['0917-123-4567', '+639171234567'],
    ['917 123 4567', '+639171234567'],
    ['63 917 123 4567', '+639171234567'],
    ['917123456', '917123456'],
  ])('sends %s as %s', (typed, sent) => {
    expect(normalizePhilippineMobile(typed)).toBe(sent);
  });

  test('checks the number only when asked, and shows what its caller found wrong in any case', () => {
    const view = render(<PhoneInput value="917" onChange={() => {}} />);
    expect(screen.queryByRole('alert')).toBeNull();
    view.rerender(<PhoneInput value="917" onChange={() => {}} errorVisible testID="phone" />);
    expect(screen.getByTestId('phone-error')).toHaveTextContent(/starts with 9/);
    view.rerender(<PhoneInput value="" onChange={() => {}} errorVisible />);
    expect(screen.queryByRole('alert')).toBeNull();
    view.rerender(
      <PhoneInput value="9171234567" onChange={() => {}} error="This number is taken." />,
    );
    expect(screen.getByRole('alert')).toHaveTextContent('This number is taken.');
  });
});
