import { useCallback, useRef, useState } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent } from 'react-native';

const COLLAPSE_AT = 32;
const EXPAND_AT = 4;

type ScrollHandler = (event: NativeSyntheticEvent<NativeScrollEvent>) => void;

/**
 * Whether a header band above a scrolling page shows its compact form. Between the two thresholds it keeps the form it
 * has, so small movements near the top don't make it flicker.
 */
export function useHeaderCollapse(enabled: boolean): {
  collapsed: boolean;
  onScroll: ScrollHandler | undefined;
} {
  const [collapsed, setCollapsed] = useState(false);
  const latest = useRef(false);

  // Lists attach their scroll handler once: it stays the same one for the life of the screen.
  const onScroll = useCallback<ScrollHandler>(({ nativeEvent }) => {
    const { y } = nativeEvent.contentOffset;
    const next = latest.current ? y > EXPAND_AT : y >= COLLAPSE_AT;
    if (next === latest.current) return;
    latest.current = next;
    setCollapsed(next);
  }, []);

  return { collapsed: enabled && collapsed, onScroll: enabled ? onScroll : undefined };
}
