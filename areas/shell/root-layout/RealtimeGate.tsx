import { useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';
import { AppState } from 'react-native';

import {
  connectSocket,
  disconnectSocket,
  onSocketStatus,
} from '@/services/realtime/socket.service';
import { useAuthStore } from '@/services/session/auth.store';

/** What a lost connection may have missed. Each stands for every query whose key begins with it. */
export const REALTIME_REFRESH_KEYS = [
  ['provider-leads'],
  ['provider-request-summary'],
  ['request-status'],
  ['bookingQuotes'],
  ['notifUnread'],
  ['customer-request-summary'],
  ['chat-inbox'],
  ['chat-unread'],
] as const;

/** Keeps the realtime connection open while somebody is signed in. */
export function RealtimeGate() {
  const queryClient = useQueryClient();
  const signedInId =
    useAuthStore((state) => (state.isAuthenticated ? state.user?.id : null)) || null;
  const role = useAuthStore((state) => state.user?.role);

  useEffect(() => {
    if (!signedInId) {
      disconnectSocket();
      return undefined;
    }
    connectSocket();
    return disconnectSocket;
    // Another role comes with another token, which only a new connection carries.
  }, [signedInId, role]);

  useEffect(() => {
    if (!signedInId) return undefined;
    const subscription = AppState.addEventListener('change', (state) => {
      if (state === 'active') connectSocket();
    });
    return () => subscription.remove();
  }, [signedInId]);

  useEffect(() => {
    let hasConnected = false;
    return onSocketStatus((connected) => {
      if (!connected) return;
      if (hasConnected) {
        for (const queryKey of REALTIME_REFRESH_KEYS)
          void queryClient.invalidateQueries({ queryKey });
      }
      hasConnected = true;
    });
  }, [queryClient]);

  return null;
}
