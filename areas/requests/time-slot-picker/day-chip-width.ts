import { estimateTextWidth } from '@/utils/text-width';

const FONT_SIZE = 14;
const LEAST_WIDTH = 64;
const GAP = 8;
/** Room and border on both sides of a label. */
const AROUND_LABEL = 26;
/** How much of the next chip shows that the strip goes on. */
const PEEK = 0.4;

/**
 * The width at which a strip shows as many whole day chips as fit its labels and a part of the next one; null leaves
 * the chips their own size. Estimated, so that the strip needs no second layout.
 */
export function dayChipWidth(
  available: number,
  labels: readonly string[],
  days: number,
  fontScale = 1,
): number | null {
  if (!(available > 0)) return null;
  const widest = Math.max(0, ...labels.map((label) => estimateTextWidth(label, FONT_SIZE)));
  const least = Math.max(LEAST_WIDTH, Math.ceil(widest * fontScale) + AROUND_LABEL);
  let best: number | null = null;
  for (let whole = 1; whole < days; whole += 1) {
    const width = (available - GAP * whole) / (whole + PEEK);
    if (width < least) break;
    best = Math.floor(width);
  }
  return best;
}
