import { useImperativeHandle } from 'react';
import { View } from 'react-native';

import type { DrawingPadProps } from '../../platform/drawing-pad.types';

export type { DrawingPadHandle, DrawingPadProps } from '../../platform/drawing-pad.types';

const STANDARD = {
  /** The file that holds the next drawing; a pad that can't write one never answers. */
  file: 'file:///cache/signature-1.png' as string | Promise<string>,
};
export const drawingPad = { ...STANDARD };

let shown: { begin: () => void } | null = null;
let isDrawn = false;

afterEach(() => {
  Object.assign(drawingPad, STANDARD);
  shown = null;
  isDrawn = false;
});

/** Somebody draws in the box that is shown. */
export function drawOnPad(): void {
  if (!shown) throw new Error('No drawing pad is shown.');
  isDrawn = true;
  shown.begin();
}

export function DrawingPad({ ref, onBegin, accessibilityLabel, style }: DrawingPadProps) {
  shown = { begin: onBegin };
  useImperativeHandle(ref, () => ({
    clear: () => {
      isDrawn = false;
    },
    save: async () => (isDrawn ? drawingPad.file : null),
  }));
  return <View accessibilityLabel={accessibilityLabel} accessible style={style} />;
}
