/** Browsers have no wait in front of the first pulse; most computers ignore the call. */
export function vibrate(pattern: readonly number[]): void {
  navigator.vibrate?.(pattern.slice(1));
}
