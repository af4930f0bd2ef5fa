import { useQuery } from '@tanstack/react-query';

import { unreadNotificationsQuery } from '@/services/notifications/notification.cache';

/** The unread notifications of the signed-in person, shared by every bell; 0 until the service has said. */
export function useUnreadNotificationCount({ enabled = true } = {}): number {
  const { data } = useQuery({ ...unreadNotificationsQuery, enabled });
  return typeof data === 'number' ? data : 0;
}
