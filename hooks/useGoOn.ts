import { type Href, useRouter } from 'expo-router';
import { useEffect, useState } from 'react';

import { useScreenFocused } from '@/hooks/useScreenFocused';

/**
 * Replaces the screen with the next one as soon as it is in front. Somebody who has opened another screen while this one
 * worked isn't torn away from it. `isLeaving` from the moment in which it is decided.
 */
export function useGoOn(): { isLeaving: boolean; goOn: (next: Href) => void } {
  const router = useRouter();
  const isFocused = useScreenFocused();
  const [next, setNext] = useState<Href | null>(null);
  useEffect(() => {
    if (next !== null && isFocused) router.replace(next);
  }, [next, isFocused, router]);
  return { isLeaving: next !== null, goOn: setNext };
}
