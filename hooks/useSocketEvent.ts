import { useEffect, useEffectEvent, useSyncExternalStore } from 'react';

import {
  isSocketConnected,
  onSocketStatus,
  subscribeSocketEvent,
} from '@/services/realtime/socket.service';

/** Calls the handler for every event of that name while the component is mounted; null listens to nothing. */
export function useSocketEvent(event: string | null, handler: (payload: unknown) => void): void {
  const hear = useEffectEvent(handler);
  useEffect(() => {
    if (event === null) return undefined;
    return subscribeSocketEvent(event, (payload) => hear(payload));
  }, [event]);
}

export function useSocketConnected(): boolean {
  return useSyncExternalStore(onSocketStatus, isSocketConnected, () => false);
}
