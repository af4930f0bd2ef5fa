import { useEffect, useState } from 'react';

import { samePressLeftMs } from '@/utils/last-push';

/**
 * False while the second tap of a hurried double tap may still come: on the screen that the first one has opened, it would
 * press what nobody has read.
 */
export function useTakesTaps(): boolean {
  const [takesTaps, setTakesTaps] = useState(() => samePressLeftMs() === 0);
  useEffect(() => {
    if (takesTaps) return;
    const timer = setTimeout(() => setTakesTaps(true), samePressLeftMs());
    return () => clearTimeout(timer);
  }, [takesTaps]);
  return takesTaps;
}
