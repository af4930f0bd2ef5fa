import { type Href, useRouter } from 'expo-router';
import { useEffect, useState } from 'react';

import { useScreenFocused } from '@/hooks/useScreenFocused';

/**
 * Leaves the screen for the next one as soon as it is in front: somebody who has opened another screen while this one
 * worked isn't torn away from it. A next screen that lies below is come back to; any other takes this one's place.
 */
export function useGoOn(): { isLeaving: boolean; goOn: (next: Href) => void } {
  const router = useRouter();
  const isFocused = useScreenFocused();
  const [next, setNext] = useState<Href | null>(null);
  useEffect(() => {
    if (next !== null && isFocused) router.dismissTo(next);
  }, [next, isFocused, router]);
  return { isLeaving: next !== null, goOn: setNext };
}
