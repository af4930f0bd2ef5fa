import { type Href, useRouter, useSegments } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';

import { useScreenFocused } from '@/hooks/useScreenFocused';

const groupOf = (next: Href): string | undefined =>
  (typeof next === 'string' ? next : next.pathname).split('/')[1];

/**
 * Leaves the screen for the next one as soon as it is in front: somebody who has opened another screen while this one
 * worked isn't torn away from it. A next screen that lies below is come back to; any other takes this one's place.
 */
export function useGoOn(): { isLeaving: boolean; goOn: (next: Href) => void } {
  const router = useRouter();
  const isFocused = useScreenFocused();
  const [next, setNext] = useState<Href | null>(null);
  const [group] = useSegments();
  const leaveFor = useEffectEvent((target: Href) => {
    const nextGroup = groupOf(target);
    const isElsewhere = group !== undefined && nextGroup !== group && !nextGroup?.startsWith('(');
    if (isElsewhere && router.canGoBack()) {
      // Taking this screen's place, it would take that of the whole group, with every screen below this one.
      router.back();
      router.push(target);
    } else router.dismissTo(target);
  });
  useEffect(() => {
    if (next !== null && isFocused) leaveFor(next);
  }, [next, isFocused]);
  return { isLeaving: next !== null, goOn: setNext };
}
