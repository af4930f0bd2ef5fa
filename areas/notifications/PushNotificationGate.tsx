import { useEffect } from 'react';
import { AppState } from 'react-native';

import {
  getPushRegistrationStatus,
  registerDevicePushIfAllowed,
  usePushNotifications,
} from '@/services/notifications/push.service';
import { useAuthStore } from '@/services/session/auth.store';

/** Opens tapped notifications, and registers the device for pushes once somebody is signed in. */
export function PushNotificationGate() {
  const { registerForPushNotifications } = usePushNotifications();
  const signedInId =
    useAuthStore((state) => (state.isAuthenticated ? state.user?.id : null)) || null;

  useEffect(() => {
    if (signedInId) void registerForPushNotifications();
  }, [signedInId, registerForPushNotifications]);

  // Whoever had no connection just then would hear of no quote until the app is started anew.
  useEffect(() => {
    if (!signedInId) return undefined;
    const subscription = AppState.addEventListener('change', (state) => {
      if (state === 'active' && getPushRegistrationStatus() === 'error')
        void registerDevicePushIfAllowed();
    });
    return () => subscription.remove();
  }, [signedInId]);

  return null;
}
