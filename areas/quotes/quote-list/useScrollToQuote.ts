import { useRef, type RefObject } from 'react';
import type { LayoutChangeEvent, ScrollView } from 'react-native';

const ROOM_ABOVE = 8;

/** Brings the quote that the customer came for to the top, once for each that is named. */
export function useScrollToQuote(scroll: RefObject<ScrollView | null>, quoteId: string) {
  const listTop = useRef<number | null>(null);
  const cardTops = useRef(new Map<string, number>());
  const scrolledTo = useRef('');

  const tryToScroll = () => {
    const cardTop = cardTops.current.get(quoteId);
    if (scrolledTo.current === quoteId || cardTop === undefined || listTop.current === null) return;
    scrolledTo.current = quoteId;
    const y = Math.max(0, listTop.current + cardTop - ROOM_ABOVE);
    scroll.current?.scrollTo({ y, animated: false });
  };

  return {
    onListLayout: ({ nativeEvent }: LayoutChangeEvent) => {
      listTop.current = nativeEvent.layout.y;
      tryToScroll();
    },
    onCardLayout: (id: string, { nativeEvent }: LayoutChangeEvent) => {
      cardTops.current.set(id, nativeEvent.layout.y);
      tryToScroll();
    },
  };
}

export type ScrollToQuote = ReturnType<typeof useScrollToQuote>;
