import { type PointerEvent, useImperativeHandle, useRef } from 'react';
import { View } from 'react-native';

import { linkBlob } from './blob-link';
import type { DrawingPadProps } from './drawing-pad.types';
import { newLine } from './drawn-line';

export type { DrawingPadHandle } from './drawing-pad.types';

const LINE_WIDTH = 3;

export function DrawingPad({ ref, onBegin, color, accessibilityLabel, style }: DrawingPadProps) {
  const canvas = useRef<HTMLCanvasElement>(null);
  const isDrawn = useRef(false);
  const line = useRef<ReturnType<typeof newLine> | null>(null);

  useImperativeHandle(ref, () => ({
    clear: () => {
      isDrawn.current = false;
      const { current } = canvas;
      current?.getContext('2d')?.clearRect(0, 0, current.width, current.height);
    },
    save: async () => {
      if (!isDrawn.current) return null;
      const png = await new Promise<Blob | null>((resolve) => canvas.current?.toBlob(resolve));
      return png && linkBlob(png, 'signature.png');
    },
  }));

  const pointOf = ({ nativeEvent: { offsetX, offsetY } }: PointerEvent) =>
    [offsetX, offsetY] as const;

  function begin(event: PointerEvent<HTMLCanvasElement>): void {
    const element = event.currentTarget;
    // Its picture has as many points as it is shown with, and keeps them: a new size would empty it.
    if (!isDrawn.current) {
      element.width = element.clientWidth;
      element.height = element.clientHeight;
    }
    element.setPointerCapture(event.pointerId);
    const pen = element.getContext('2d');
    if (!pen) return;
    Object.assign(pen, {
      strokeStyle: color,
      lineWidth: LINE_WIDTH,
      lineCap: 'round',
      lineJoin: 'round',
    });
    pen.beginPath();
    pen.moveTo(...pointOf(event));
    isDrawn.current = true;
    line.current = newLine(pointOf(event), onBegin);
  }

  function goOn(event: PointerEvent<HTMLCanvasElement>): void {
    if (event.buttons === 0) return;
    line.current?.(pointOf(event));
    const pen = event.currentTarget.getContext('2d');
    pen?.lineTo(...pointOf(event));
    pen?.stroke();
  }

  return (
    <View style={style}>
      <canvas
        ref={canvas}
        aria-label={accessibilityLabel}
        onPointerDown={begin}
        onPointerMove={goOn}
        role="img"
        style={{ height: '100%', touchAction: 'none', width: '100%' }}
      />
    </View>
  );
}
