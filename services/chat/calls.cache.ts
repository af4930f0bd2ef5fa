/** What the query cache holds of calls. */
import { queryOptions, type QueryClient } from '@tanstack/react-query';

import { bookingKeys } from '@/services/bookings/booking.cache';
import { type CallRecord, checkCallPermission, getCall } from '@/services/chat/calls.service';
import { markStale } from '@/utils/mark-stale';

export const callAvailabilityQuery = (bookingId: string) =>
  queryOptions({
    queryKey: bookingKeys(bookingId).calls,
    queryFn: () => checkCallPermission(bookingId),
    enabled: bookingId !== '',
    staleTime: 15_000,
    retry: false,
  });

export const callQuery = (callId: string) =>
  queryOptions({
    queryKey: ['call-detail', callId],
    queryFn: () => getCall(callId),
    enabled: callId !== '',
    staleTime: 0,
    retry: false,
  });

/** Keeps what a press on a call brought about. A read under way may still tell of the time before it. */
export async function callChanged(queryClient: QueryClient, call: CallRecord): Promise<void> {
  const { queryKey } = callQuery(call.id);
  await queryClient.cancelQueries({ queryKey });
  queryClient.setQueryData(queryKey, call);
}

/** A message went out or came in: where the two sides had to chat first, they may call now. */
export async function chatMayUnlockCalls(
  queryClient: QueryClient,
  bookingId: string,
): Promise<void> {
  const { queryKey } = callAvailabilityQuery(bookingId);
  if (queryClient.getQueryData(queryKey)?.reason === 'chat_required')
    await markStale(queryClient, [queryKey]);
}
