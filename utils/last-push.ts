/** As long as the slide to the next screen takes: a second tap until then belongs to the press that opened the screen. */
export const SAME_PRESS_MS = 600;

let pushedAt = -Infinity;

export function notePush(): void {
  pushedAt = performance.now();
}

/** For how long a tap still belongs to the press that opened the screen in front. */
export const samePressLeftMs = (): number =>
  Math.max(0, pushedAt + SAME_PRESS_MS - performance.now());
