import { useEffect } from 'react';

import { usePushNotifications } from '@/services/notifications/push.service';
import { useAuthStore } from '@/services/session/auth.store';

/** Opens tapped notifications, and registers the device for pushes once somebody is signed in. */
export function PushNotificationGate() {
  const { registerForPushNotifications } = usePushNotifications();
  const signedInId =
    useAuthStore((state) => (state.isAuthenticated ? state.user?.id : null)) || null;

  useEffect(() => {
    if (signedInId) void registerForPushNotifications();
  }, [signedInId, registerForPushNotifications]);

  return null;
}
