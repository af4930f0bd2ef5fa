/**
 * The heights of the bars at the foot of the screen in front, for controls that float above them.
 * A bar counts only while its screen is in front, so that none is left over from a screen that was left.
 */
import { useEffect, useId, useState } from 'react';
import type { LayoutChangeEvent } from 'react-native';
import { create } from 'zustand';

import { useScreenFocused } from '@/hooks/useScreenFocused';

type Bars = Readonly<Record<string, number>>;

const useActionBars = create<Bars>()(() => ({}));
const useTabBars = create<Bars>()(() => ({}));

const highestOf = (bars: Bars) => Math.max(0, ...Object.values(bars));

function useShownBar(bars: typeof useActionBars, height: number): void {
  const id = useId();
  const isFocused = useScreenFocused();
  useEffect(() => {
    if (!isFocused || !(height > 0)) return;
    bars.setState({ [id]: height });
    return () => bars.setState(({ [id]: _gone, ...others }) => others, true);
  }, [bars, id, isFocused, height]);
}

/** The layout handler for a screen's bar of actions; `extra` is what the bar's own height leaves out. */
export function useActionBarLayout(extra = 0): (event: LayoutChangeEvent) => void {
  const [height, setHeight] = useState(0);
  useShownBar(useActionBars, height > 0 ? height + extra : 0);
  return (event) => setHeight(event.nativeEvent.layout.height);
}

export function useActionBarHeight(): number {
  return useActionBars(highestOf);
}

/** Called by a tab layout with the height that its bar really takes. */
export function useFocusedTabBarHeight(height: number): void {
  useShownBar(useTabBars, height);
}

export function useMeasuredTabBarHeight(): number {
  return useTabBars(highestOf);
}
