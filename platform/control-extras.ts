import type { PressableProps, SwitchProps, TextStyle, ViewProps } from 'react-native';

/** What a screen reader calls the things that phones and browsers have different names for. */
export const SPOKEN_AS: Readonly<Record<'codeCells' | 'optionSheet', ViewProps>> = {
  codeCells: { accessibilityRole: 'keyboardkey' },
  optionSheet: { accessibilityRole: 'menu' },
};

/** The phone needs no help to select a control from a keyboard. */
export function selectionKeyboard(
  _enabled: boolean,
  _onSelect: () => void,
): Partial<PressableProps> {
  return {};
}

/** A finger that drags a control doesn't press it. */
export function dropClickOfDrag(): void {}

/** The phone takes the colour of a switch's thumb from `thumbColor` alone. */
export function webSwitchThumb(_color: string): Partial<SwitchProps> {
  return {};
}

/** On the phone a field of several lines is as high as its text by itself. */
export const HIGH_AS_ITS_TEXT: TextStyle = {};
