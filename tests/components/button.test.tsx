import { fireEvent, render, screen } from '@testing-library/react-native';
import { StyleSheet, Text } from 'react-native';

import { Button } from '@/components/Button';
import type { IconComponent } from '@/components/icons';
import { obColors } from '@/components/theme/original-blue';
import { useAccessibilityStore } from '@/stores/accessibility.store';
import { breakHaptics, playedHaptics } from '@/tests/fakes/haptics';

const button = () => screen.getByRole('button');
const boxStyle = () => StyleSheet.flatten(button().props.style);

test('a press ticks and acts; one on a button that is busy or off does neither', () => {
  const onPress = jest.fn();
  const view = render(<Button title="Save" onPress={onPress} />);
  fireEvent.press(button());
  expect(onPress).toHaveBeenCalledTimes(1);
  expect(playedHaptics).toEqual(['light']);

  view.rerender(<Button title="Save" onPress={onPress} loading />);
  fireEvent.press(button());
  expect(screen.queryByText('Save')).toBeNull();
  expect(
    screen.getByRole('button', { name: 'Save', busy: true, disabled: true }),
  ).toBeOnTheScreen();

  view.rerender(<Button title="Save" onPress={onPress} disabled />);
  fireEvent.press(button());
  // Android goes on saying "busy" until it is told otherwise.
  expect(button().props.accessibilityState.busy).toBe(false);
  expect(onPress).toHaveBeenCalledTimes(1);
  expect(playedHaptics).toEqual(['light']);
});

test('a phone without a vibration motor, or a person who wants no motion, can press all the same', () => {
  const onPress = jest.fn();
  render(<Button title="Save" onPress={onPress} />);
  breakHaptics();
  fireEvent.press(button());
  useAccessibilityStore.getState().setReduceMotion(true);
  fireEvent.press(button());
  expect(onPress).toHaveBeenCalledTimes(2);
  expect(playedHaptics).toEqual([]);
  useAccessibilityStore.getState().setReduceMotion(false);
});

test.each([
  ['outline', { backgroundColor: obColors.disabled, borderColor: obColors.disabled }],
  ['ghost', { backgroundColor: 'transparent' }],
] as const)('an original-blue %s button that is off', (variant, expected) => {
  render(
    <Button
      title="Edit"
      onPress={() => {}}
      variant={variant}
      appearance="original-blue"
      disabled
    />,
  );
  expect(boxStyle()).toMatchObject(expected);
  expect(boxStyle().opacity).toBeUndefined();
  expect(screen.getByText('Edit')).toHaveStyle({ color: obColors.disabledInk });
});

test("the caller's styles win, later ones over earlier ones, and a named face keeps its own weight", () => {
  render(
    <Button
      title="Go"
      onPress={() => {}}
      style={[{ minHeight: 60 }, [{ minHeight: 70 }, { marginTop: 4 }]]}
      textStyle={[{ fontFamily: 'Inter-Bold' }, [{ fontSize: 20 }]]}
    />,
  );
  expect(boxStyle()).toMatchObject({ minHeight: 70, marginTop: 4, width: '100%' });
  const title = StyleSheet.flatten(screen.getByText('Go').props.style);
  expect(title).toMatchObject({ fontFamily: 'Inter-Bold', fontSize: 20, lineHeight: 20 });
  expect(title).not.toHaveProperty('fontWeight');
});

test.each([
  [{ flex: 1 }, 1],
  [{ marginTop: 4 }, undefined],
])('a button of its own width with the style %j grows by %s', (style, grows) => {
  render(<Button title="Go" fullWidth={false} onPress={() => {}} style={style} />);
  expect(boxStyle().flexGrow).toBe(grows);
});

test('an original-blue button that is off has its icon in the colour of its words', () => {
  const icon: IconComponent = ({ color }) => <Text>{`icon in ${String(color)}`}</Text>;
  const edit = { appearance: 'original-blue', icon, onPress: () => {}, title: 'Edit' } as const;
  const { rerender } = render(<Button {...edit} />);
  expect(screen.getByText(`icon in ${obColors.headerInk}`)).toBeOnTheScreen();
  rerender(<Button {...edit} disabled />);
  expect(screen.getByText('Edit')).toHaveStyle({ color: obColors.disabledInk });
  expect(screen.getByText(`icon in ${obColors.disabledInk}`)).toBeOnTheScreen();
});
