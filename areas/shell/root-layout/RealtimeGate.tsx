import { onlineManager } from '@tanstack/react-query';
import { useEffect } from 'react';
import { AppState } from 'react-native';

import { LiveEvents } from '@/areas/shell/root-layout/LiveEvents';
import { connectSocket, disconnectSocket, retrySocket } from '@/services/realtime/socket.service';
import { useAuthStore } from '@/services/session/auth.store';
import { useSignedInId } from '@/services/session/signed-in-account';

/** Keeps the realtime connection open while somebody is signed in. */
export function RealtimeGate() {
  const signedInId = useSignedInId();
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
      if (state !== 'active') return;
      retrySocket();
      connectSocket();
    });
    return () => subscription.remove();
  }, [signedInId]);

  useEffect(
    () =>
      onlineManager.subscribe((isOnline) => {
        if (isOnline) retrySocket();
      }),
    [],
  );

  return <LiveEvents />;
}
