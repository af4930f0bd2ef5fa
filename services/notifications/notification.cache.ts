/** What the query cache holds of notifications. */
import { queryOptions, type QueryClient } from '@tanstack/react-query';

import { getUnreadNotificationCount } from '@/services/notifications/notification-count.service';
import { MINUTE_MS } from '@/utils/manila-clock';
import { markStale } from '@/utils/mark-stale';

/** Every bell reads this one entry of the query cache, so that one refresh reaches them all. */
export const NOTIF_UNREAD_KEY = ['notifUnread'] as const;
export const NOTIF_UNREAD_STALE_MS = MINUTE_MS;

/** Begins the keys of every list of notifications. */
export const NOTIFICATIONS_KEY = ['notifications'] as const;

export const unreadNotificationsQuery = queryOptions({
  queryKey: NOTIF_UNREAD_KEY,
  queryFn: getUnreadNotificationCount,
  staleTime: NOTIF_UNREAD_STALE_MS,
});

/** One came, or was read. */
export const notificationsChanged = (queryClient: QueryClient) =>
  markStale(queryClient, [NOTIF_UNREAD_KEY, NOTIFICATIONS_KEY]);
