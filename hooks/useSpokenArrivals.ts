import { useEffect, useEffectEvent, useRef } from 'react';
import { AccessibilityInfo } from 'react-native';

import { useScreenFocused } from '@/hooks/useScreenFocused';

type Arrivals<Item> = {
  /** The newest last; undefined until they were read. */
  items: readonly Item[] | undefined;
  keyOf: (item: Item) => string;
  /** None for what somebody wrote here. */
  wordsOf: (item: Item) => string | null;
};

/** Has a screen reader say what comes to the end of an open conversation, wherever in it somebody reads. */
export function useSpokenArrivals<Item>({ items, keyOf, wordsOf }: Arrivals<Item>): void {
  const isFocused = useScreenFocused();
  const last = items?.at(-1);
  const newest = last ? keyOf(last) : items && '';
  const heard = useRef<string>(undefined);

  const say = useEffectEvent((before: string | undefined) => {
    if (!items || before === undefined || !isFocused) return;
    const place = items.findIndex((item) => keyOf(item) === before);
    // What was the last may be gone by now.
    const arrived = items.slice(before !== '' && place < 0 ? -1 : place + 1);
    for (const words of arrived.map(wordsOf))
      if (words) AccessibilityInfo.announceForAccessibility(words);
  });
  useEffect(() => {
    say(heard.current);
    heard.current = newest;
  }, [newest]);
}
