import { useEffect, useRef } from 'react';

import { useIsMounted } from '@/hooks/useIsMounted';
import {
  isApplicationLeaseCurrent,
  useApplicationSession,
} from '@/services/onboarding/application-session.store';

/** Asked after every wait: whether the step still wants the result. */
export type IsWanted = () => boolean;

/**
 * For a step's own work that waits, such as an upload. One piece of work at a time: a new one ends the one before.
 * `onEnd` runs whenever the application or the screen has changed, or the step has gone, so that nothing goes on looking
 * busy.
 */
export function useApplicationOperation(onEnd: () => void = () => {}) {
  const ownerId = useApplicationSession((state) => state.ownerId);
  const generation = useApplicationSession((state) => state.generation);
  const routeEpoch = useApplicationSession((state) => state.routeEpoch);
  const isMounted = useIsMounted();
  const newest = useRef(0);
  const end = useRef(onEnd);

  useEffect(() => {
    end.current = onEnd;
  });
  useEffect(() => () => end.current(), [ownerId, generation, routeEpoch]);

  /** Null when nothing may begin now. */
  function begin(): IsWanted | null {
    const { phase, busy, conflict } = useApplicationSession.getState();
    if (ownerId === null || phase !== 'ready' || busy || conflict) return null;
    const lease = { ownerId, generation };
    if (!isMounted() || !isApplicationLeaseCurrent(lease)) return null;
    newest.current += 1;
    const own = newest.current;
    return () =>
      isMounted() &&
      newest.current === own &&
      isApplicationLeaseCurrent(lease) &&
      useApplicationSession.getState().routeEpoch === routeEpoch;
  }

  function cancel(): void {
    newest.current += 1;
  }

  return { begin, cancel };
}
