import { type Href, useRouter, useSegments } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';

import { useScreenFocused } from '@/hooks/useScreenFocused';

type Next = { target: Href; isBack?: boolean };

const groupOf = (next: Href): string | undefined =>
  (typeof next === 'string' ? next : next.pathname).split('/')[1];

/**
 * Leaves the screen for the next one as soon as it is in front: somebody who has opened another screen while this one
 * worked isn't torn away from it. A next screen that lies below is come back to; any other takes this one's place.
 */
export function useGoOn() {
  const router = useRouter();
  const isFocused = useScreenFocused();
  const [next, setNext] = useState<Next | null>(null);
  const [group] = useSegments();
  const leaveFor = useEffectEvent(({ target, isBack }: Next) => {
    if (isBack && router.canGoBack()) {
      router.back();
      return;
    }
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
  return {
    isLeaving: next !== null,
    goOn: (target: Href) => setNext({ target }),
    /** To where the person came from; a screen opened from a link gives way to the fallback. */
    goBack: (fallback: Href) => setNext({ target: fallback, isBack: true }),
  };
}
