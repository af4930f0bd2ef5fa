/** As long as the slide to the next screen takes. Nobody has read anything there sooner. */
const SECOND_TAP_MS = 600;

/**
 * Calls `step` once the second tap of a hurried double tap can't come any more, and returns what calls it off. That counts
 * from when people see what has just been drawn: a slow phone takes its time for it, and they tap until then.
 */
export function afterSecondTap(step: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  // The next frame shows it, and has been shown when the one after it begins.
  let frame = requestAnimationFrame(() => {
    frame = requestAnimationFrame(() => {
      timer = setTimeout(step, SECOND_TAP_MS);
    });
  });
  return () => {
    cancelAnimationFrame(frame);
    clearTimeout(timer);
  };
}
