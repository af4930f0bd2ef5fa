import { useState } from 'react';
import { type LayoutChangeEvent, useWindowDimensions } from 'react-native';

import { layout } from '@/components/theme/tokens';
import { segmentedFontScale } from '@/utils/tab-labels';

/** The measured width of a strip of tabs (before the first layout, that of an ordinary page), and its font scale. */
export function useStripWidth() {
  const window = useWindowDimensions();
  const [measured, setMeasured] = useState<number | null>(null);
  const onLayout = ({ nativeEvent }: LayoutChangeEvent) => {
    const width = Math.round(nativeEvent.layout.width);
    if (width > 0) setMeasured(width);
  };
  return {
    width: measured ?? Math.max(0, window.width - 2 * layout.gutter),
    fontScale: segmentedFontScale(window.fontScale),
    onLayout,
  };
}
