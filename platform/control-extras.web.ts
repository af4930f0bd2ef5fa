import type { PressableProps, SwitchProps, TextStyle, ViewProps } from 'react-native';

export const SPOKEN_AS: Readonly<Record<'codeCells' | 'optionSheet', ViewProps>> = {
  // A keyboard goes straight to the field behind the cells.
  codeCells: { role: 'group', tabIndex: -1 },
  // A browser's menu holds commands only; the dialog around the sheet has its name.
  optionSheet: {},
};

/** In a browser the space bar presses only buttons; a radio or a checkbox needs its own handler. */
export function selectionKeyboard(enabled: boolean, onSelect: () => void): Partial<PressableProps> {
  if (!enabled) return {};
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.key !== ' ') return;
    event.preventDefault(); // the page would scroll
    if (!event.repeat) onSelect();
  };
  return { onKeyDown } as Partial<PressableProps>;
}

/** A browser follows the end of a drag by mouse with a click on what was dragged. To be called at that end. */
export function dropClickOfDrag(): void {
  const drop = (event: Event) => event.stopPropagation();
  window.addEventListener('click', drop, { capture: true });
  setTimeout(() => window.removeEventListener('click', drop, { capture: true }), 0);
}

/** A switch that is on takes its thumb's colour from another property in a browser. */
export function webSwitchThumb(color: string): Partial<SwitchProps> {
  return { activeThumbColor: color } as Partial<SwitchProps>;
}

export const HIGH_AS_ITS_TEXT = { fieldSizing: 'content' } as TextStyle;
