import { type QueryKey, useQueryClient } from '@tanstack/react-query';

import { useSocketEvent } from '@/hooks/useSocketEvent';
import { REALTIME_EVENTS } from '@/services/realtime/realtime-events';
import { fieldsOf } from '@/utils/records';
import { markStale } from '@/utils/mark-stale';

const EXTRA_WORK_NOTICE_TYPES: readonly unknown[] = [
  'change_order_created',
  'change_order_approved',
  'change_order_declined',
  'change_order_expired',
];

/** Reads again what is cached under these keys when a notice tells of extra work on this booking. */
export function useExtraWorkLiveRefresh(
  bookingId: string | null | undefined,
  queryKeys: readonly QueryKey[],
): void {
  const queryClient = useQueryClient();
  useSocketEvent(REALTIME_EVENTS.NOTIFICATION_NEW, (payload) => {
    const { type, data } = fieldsOf(payload);
    if (!EXTRA_WORK_NOTICE_TYPES.includes(type)) return;
    if (bookingId && fieldsOf(data).bookingId === bookingId) void markStale(queryClient, queryKeys);
  });
}
