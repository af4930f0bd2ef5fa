import type { Ref } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';

export type DrawingPadHandle = {
  /** The drawing as a PNG file; null while nothing is drawn. */
  save: () => Promise<string | null>;
  clear: () => void;
};

export type DrawingPadProps = {
  ref?: Ref<DrawingPadHandle>;
  /** A line is drawn: a touch that doesn't move is none. */
  onBegin: () => void;
  /** Of the lines. */
  color: string;
  accessibilityLabel: string;
  style?: StyleProp<ViewStyle>;
};
