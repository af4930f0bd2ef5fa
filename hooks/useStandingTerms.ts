import { useLayoutEffect, useRef } from 'react';

/** Whoever presses sooner has read what stood there before. */
const READ_WITHIN_MS = 1000;

/**
 * For a press that takes a price or a time which somebody else can change: whether these have stood on the screen for a
 * second. Asked in the press itself, since a button that is switched off still takes a finger that is already down; after a
 * no, nothing is sent, and the screen says what has changed. `terms` are undefined as long as there is nothing to read.
 */
export function useStandingTerms(terms: readonly unknown[] | undefined): () => boolean {
  const shown = terms && JSON.stringify(terms);
  const last = useRef({ shown, changedAt: -Infinity });
  useLayoutEffect(() => {
    const { shown: before } = last.current;
    if (shown === before) return;
    const isFirst = before === undefined;
    last.current = { shown, changedAt: isFirst ? -Infinity : performance.now() };
  }, [shown]);
  return () => performance.now() - last.current.changedAt >= READ_WITHIN_MS;
}
