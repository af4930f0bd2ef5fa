import type { TextStyle } from 'react-native';

/** The phone scales line heights with the system's font size by itself. */
export function withRelativeWebLineHeight<T extends TextStyle>(style: T): T {
  return style;
}
