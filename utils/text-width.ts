/** Advance widths of Helvetica-Bold in thousandths of an em, for the characters 32 to 126 in order. */
// prettier-ignore
const WIDTHS = [
  278, 333, 474, 556, 556, 889, 722, 278, 333, 333, 389, 584, 278, 333, 278, 278, // space to /
  556, 556, 556, 556, 556, 556, 556, 556, 556, 556, // digits
  333, 333, 584, 584, 584, 611, 975, // : to @
  722, 722, 722, 722, 667, 611, 778, 722, 278, 556, 722, 611, 833, // A to M
  722, 778, 667, 778, 722, 667, 611, 722, 667, 944, 667, 667, 611, // N to Z
  333, 278, 333, 584, 556, 278, // [ to `
  556, 611, 556, 611, 556, 333, 611, 611, 278, 278, 556, 278, 889, // a to m
  611, 611, 611, 611, 389, 556, 333, 611, 556, 778, 556, 556, 500, // n to z
  389, 280, 389, 584, // { to ~
];

/** How wide a text will be, before anything is drawn. Anything but plain ASCII counts a full em. */
export function estimateTextWidth(text: string, fontSize: number): number {
  let thousandths = 0;
  for (const character of text) thousandths += WIDTHS[(character.codePointAt(0) ?? 0) - 32] ?? 1000;
  return (thousandths * fontSize) / 1000;
}

/** The first of the sizes, listed from large to small, at which every label fits; the last when none does. */
export function fitFontSize(
  labels: readonly string[],
  maxWidth: number,
  sizes: readonly number[],
): number {
  const fits = (size: number) =>
    labels.every((label) => estimateTextWidth(label, size) <= maxWidth);
  return sizes.find(fits) ?? sizes.at(-1) ?? 12;
}
