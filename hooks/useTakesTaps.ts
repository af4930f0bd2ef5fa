import { useEffect, useState } from 'react';

import { afterSecondTap } from '@/utils/second-tap';

/**
 * False until what has just appeared was seen: a finger that was on its way for something else, as the second one of a
 * hurried double tap, would press what nobody has read.
 */
export function useTakesTaps(): boolean {
  const [takesTaps, setTakesTaps] = useState(false);
  useEffect(() => afterSecondTap(() => setTakesTaps(true)), []);
  return takesTaps;
}
