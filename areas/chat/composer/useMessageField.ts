import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { useScreenFocused } from '@/hooks/useScreenFocused';

/** Sooner than this nobody types the same words again. */
const LATE_KEY_MS = 300;

/** The words in the composer's field. Whatever is sent takes out what stands there at that moment, and nothing else. */
export function useMessageField(
  readDraft: () => string | undefined,
  onTyping?: (text: string) => void,
) {
  const [text, setText] = useState(() => readDraft() ?? '');
  // A photo is ready long after its button was pressed: it goes with the words of now, not of then.
  const latest = useRef(text);
  const taken = useRef({ text: '', at: 0 });

  // The same conversation may have been open in a chat over this one, and the words sent from there.
  const isFocused = useScreenFocused();
  const catchUp = useEffectEvent(() => {
    latest.current = readDraft() ?? latest.current;
    setText(latest.current);
  });
  useEffect(() => {
    if (isFocused) catchUp();
  }, [isFocused]);

  function write(next: string): void {
    latest.current = next;
    setText(next);
    onTyping?.(next);
  }

  /** Keys that were pressed while the field was being emptied still come with the words that have gone. */
  function withoutTaken(typed: string): string {
    const { text: gone, at } = taken.current;
    const isLate = Date.now() - at < LATE_KEY_MS;
    return isLate && typed.startsWith(gone) ? typed.slice(gone.length) : typed;
  }

  return {
    text,
    change: (typed: string) => write(withoutTaken(typed)),
    /** Empties the field and gives what stood in it, without blanks around it. */
    take(): string {
      const words = latest.current;
      taken.current = { text: words, at: Date.now() };
      write('');
      return words.trim();
    },
  };
}
