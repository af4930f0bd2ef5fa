import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { DeviceEventEmitter, StyleSheet } from 'react-native';

import { KeyboardAvoidingView } from '@/components/KeyboardAvoidingView';

const WINDOW = { x: 0, y: 0, width: 390, height: 800 };

it('ends above the keyboard, and takes the whole window back once the keyboard has gone', async () => {
  render(<KeyboardAvoidingView testID="room" />);
  const room = () => screen.getByTestId('room');
  const bottom = () => StyleSheet.flatten(room().props.style).paddingBottom;
  const tell = (name: string, screenY: number) =>
    act(async () => {
      DeviceEventEmitter.emit(name, { endCoordinates: { screenY } });
    });
  await act(async () =>
    fireEvent(room(), 'layout', { nativeEvent: { layout: WINDOW }, persist() {} }),
  );

  await tell('keyboardDidShow', 480);
  expect(bottom()).toBe(320);
  // Android tells the height of the window without the system's bars here.
  await tell('keyboardDidHide', 728);
  expect(bottom()).toBe(0);
  await tell('keyboardDidShow', 500);
  expect(bottom()).toBe(300);
});
