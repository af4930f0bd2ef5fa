import { useEffect, useLayoutEffect, useRef, useSyncExternalStore } from 'react';

import {
  isSocketConnected,
  onSocketStatus,
  subscribeSocketEvent,
} from '@/services/realtime/socket.service';

/** Calls the handler for every event of that name while the component is mounted; null listens to nothing. */
export function useSocketEvent(event: string | null, handler: (payload: unknown) => void): void {
  const latest = useRef(handler);
  useLayoutEffect(() => {
    latest.current = handler;
  });
  useEffect(() => {
    if (event === null) return undefined;
    return subscribeSocketEvent(event, (payload) => latest.current(payload));
  }, [event]);
}

export function useSocketConnected(): boolean {
  return useSyncExternalStore(onSocketStatus, isSocketConnected, () => false);
}
