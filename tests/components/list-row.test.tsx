import { fireEvent, render, screen } from '@testing-library/react-native';
import { StyleSheet, Switch } from 'react-native';

import { Bell } from '@/components/icons';
import { ListRow } from '@/components/ListRow';

const nothing = () => {};
const hidden = { includeHiddenElements: true };

test('a pressable row is one button that reads out all its texts', () => {
  const press = jest.fn();
  render(<ListRow onPress={press} subtitle="" title="Notifications" value="On" />);
  fireEvent.press(screen.getByRole('button', { name: 'Notifications, On' }));
  expect(press).toHaveBeenCalledWith();
});

test('a disabled choice reports both states and ignores presses', () => {
  const press = jest.fn();
  render(<ListRow disabled onPress={press} radio selected testID="row" title="GCash" />);
  const row = screen.getByRole('radio', { name: 'GCash', checked: true, disabled: true });
  fireEvent.press(row);
  expect(press).not.toHaveBeenCalled();
  expect(screen.getByTestId('row-check', hidden)).toBeTruthy();
});

test('a switch in a row stays a control of its own', () => {
  const change = jest.fn();
  render(
    <ListRow
      right={<Switch accessibilityLabel="Job alerts" onValueChange={change} />}
      testID="row"
      title="Alerts"
      value="x"
    />,
  );
  expect(screen.getByTestId('row').props.accessible).toBeFalsy();
  expect(screen.getByTestId('row').props.accessibilityLabel).toBeUndefined();
  expect(screen.queryByText('x')).toBeNull();
  fireEvent(screen.getByLabelText('Job alerts'), 'valueChange', true);
  expect(change).toHaveBeenCalledWith(true);
});

test.each([
  ['no picture', {}, 16, 0],
  ['an icon', { icon: Bell }, 56, 40],
  ['a photo', { photo: { name: 'Ana' } }, 76, 60],
  ['a photo, which wins over an icon', { icon: Bell, photo: { size: 40 } }, 68, 52],
])('the separator of a row with %s starts at the text', (_, props, plain, blue) => {
  const left = () => StyleSheet.flatten(screen.getByTestId('row-separator').props.style).left;
  const { rerender } = render(<ListRow testID="row" title="Ana" {...props} />);
  expect(left()).toBe(plain);
  rerender(<ListRow appearance="original-blue" testID="row" title="Ana" {...props} />);
  expect(left()).toBe(blue);
});

test('a long value is cut to one line unless the row lets it wrap', () => {
  const lines = () => screen.getByText('Sampaguita Street').props.numberOfLines;
  const { rerender } = render(
    <ListRow onPress={nothing} title="Address" value="Sampaguita Street" />,
  );
  expect(lines()).toBe(1);
  rerender(<ListRow onPress={nothing} title="Address" value="Sampaguita Street" wrapValue />);
  expect(lines()).toBeUndefined();
});
