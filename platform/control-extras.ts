import type { PressableProps, SwitchProps } from 'react-native';

/** The phone needs no help to select a control from a keyboard. */
export function selectionKeyboard(
  _enabled: boolean,
  _onSelect: () => void,
): Partial<PressableProps> {
  return {};
}

/** The phone takes the colour of a switch's thumb from `thumbColor` alone. */
export function webSwitchThumb(_color: string): Partial<SwitchProps> {
  return {};
}
