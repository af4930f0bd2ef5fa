import { useRouter } from 'expo-router';
import { useEffect, useRef } from 'react';

/**
 * Sends on who opens a screen whose flow isn't under way. A screen that leads on by itself calls `markLeaving` first: the
 * flow that it empties then sends nobody anywhere else.
 */
export function useFlowGuard(isUnderWay: boolean, elsewhere: string) {
  const router = useRouter();
  const hasLeft = useRef(false);

  useEffect(() => {
    if (!isUnderWay && !hasLeft.current) router.replace(elsewhere);
  }, [isUnderWay, elsewhere, router]);

  return {
    markLeaving: () => {
      hasLeft.current = true;
    },
    isLeaving: () => hasLeft.current,
  };
}
