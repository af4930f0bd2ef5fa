import { useQuery } from '@tanstack/react-query';

import { NOTIF_UNREAD_KEY, NOTIF_UNREAD_STALE_MS } from '@/areas/notifications/notification-list';
import { getUnreadNotificationCount } from '@/services/notifications/notification-count.service';

/** The unread notifications of the signed-in person, shared by every bell; 0 until the service has said. */
export function useUnreadNotificationCount({ enabled = true } = {}): number {
  const { data } = useQuery({
    queryKey: NOTIF_UNREAD_KEY,
    queryFn: getUnreadNotificationCount,
    staleTime: NOTIF_UNREAD_STALE_MS,
    enabled,
  });
  return typeof data === 'number' ? data : 0;
}
