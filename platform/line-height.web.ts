import type { TextStyle } from 'react-native';

/** As a share of the font size: where the browser enlarges only the text, the lines grow with it. */
export function withRelativeWebLineHeight<T extends TextStyle>(style: T): T {
  const { fontSize, lineHeight } = style;
  if (!fontSize || !lineHeight) return style;
  // React Native's types know points only; the browser takes a bare number in a text as a factor.
  return { ...style, lineHeight: String(lineHeight / fontSize) as unknown as number };
}
