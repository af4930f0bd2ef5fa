import { useEffect, useRef, useState } from 'react';
import type { ScrollView } from 'react-native';

/** Scrolls a strip of equally wide days until the chosen one is in sight: it may be weeks ahead. */
export function useDayStrip({ chosen, count }: { chosen: number; count: number }) {
  const strip = useRef<ScrollView>(null);
  const scrolled = useRef(0);
  const [width, setWidth] = useState(0);
  const [length, setLength] = useState(0);

  useEffect(() => {
    if (chosen < 0 || width === 0 || length === 0) return;
    const day = length / count;
    const start = chosen * day;
    const isInSight = start >= scrolled.current && start + day <= scrolled.current + width;
    if (!isInSight) strip.current?.scrollTo({ x: Math.max(0, start - (width - day) / 2) });
  }, [chosen, count, width, length]);

  return {
    width,
    props: {
      ref: strip,
      onContentSizeChange: setLength,
      onLayout: ({ nativeEvent }: { nativeEvent: { layout: { width: number } } }) =>
        setWidth(nativeEvent.layout.width),
      onScroll: ({ nativeEvent }: { nativeEvent: { contentOffset: { x: number } } }) => {
        scrolled.current = nativeEvent.contentOffset.x;
      },
      scrollEventThrottle: 50,
    },
  };
}
