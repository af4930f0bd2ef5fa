import * as FileSystem from 'expo-file-system/legacy';
import { useImperativeHandle, useRef, useState } from 'react';
import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';

import type { DrawingPadProps } from './drawing-pad.types';
import { newLine } from './drawn-line';

export type { DrawingPadHandle } from './drawing-pad.types';

const LINE_WIDTH = 3;

const placeOf = ({ nativeEvent }: GestureResponderEvent) =>
  [nativeEvent.locationX, nativeEvent.locationY] as const;

const pointOf = (event: GestureResponderEvent): string =>
  placeOf(event)
    .map((part) => part.toFixed(1))
    .join(' ');

/** A box in which a finger draws. */
export function DrawingPad({ ref, onBegin, color, accessibilityLabel, style }: DrawingPadProps) {
  const drawing = useRef<Svg>(null);
  const [strokes, setStrokes] = useState<readonly string[]>([]);
  const line = useRef<ReturnType<typeof newLine> | null>(null);

  useImperativeHandle(ref, () => ({
    clear: () => setStrokes([]),
    save: async () => {
      if (strokes.length === 0) return null;
      const png = await new Promise<string>((resolve, reject) => {
        if (drawing.current) drawing.current.toDataURL(resolve);
        else reject(new Error('There is no drawing.'));
      });
      const uri = `${FileSystem.cacheDirectory}signature-${Date.now()}.png`;
      const encoding = FileSystem.EncodingType.Base64;
      await FileSystem.writeAsStringAsync(uri, png.replace(/\s/g, ''), { encoding });
      return uri;
    },
  }));

  function begin(event: GestureResponderEvent): boolean {
    const point = pointOf(event);
    // A dot is a line to where it began.
    setStrokes((earlier) => [...earlier, `M${point} L${point}`]);
    line.current = newLine(placeOf(event), onBegin);
    return true; // keeps the page around it from scrolling
  }

  const goOn = (event: GestureResponderEvent) => {
    line.current?.(placeOf(event));
    const point = pointOf(event);
    setStrokes((all) => [...all.slice(0, -1), `${all.at(-1)} L${point}`]);
  };

  return (
    <View
      // TalkBack keeps a single finger's moves to itself until then.
      accessibilityHint="Double-tap and hold, then draw"
      accessibilityLabel={accessibilityLabel}
      accessible
      onResponderGrant={begin}
      onResponderMove={goOn}
      onResponderTerminationRequest={() => false}
      onStartShouldSetResponder={() => true}
      style={style}
    >
      {/* Touches are measured from the box. */}
      <View pointerEvents="none" style={StyleSheet.absoluteFill}>
        <Svg ref={drawing} height="100%" width="100%">
          {strokes.map((stroke, index) => (
            <Path
              key={index}
              d={stroke}
              fill="none"
              stroke={color}
              strokeLinecap="round"
              strokeLinejoin="round"
              strokeWidth={LINE_WIDTH}
            />
          ))}
        </Svg>
      </View>
    </View>
  );
}
