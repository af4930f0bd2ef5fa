/** A thumb that only rests on the screen trembles this much. */
const LEAST_LENGTH = 8;

/** Follows one touch, and tells once when it has become a line. */
export function newLine([x, y]: readonly [number, number], onLine: () => void) {
  let isLine = false;
  return ([toX, toY]: readonly [number, number]): void => {
    if (isLine || Math.hypot(toX - x, toY - y) < LEAST_LENGTH) return;
    isLine = true;
    onLine();
  };
}
