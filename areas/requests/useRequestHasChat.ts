import { useQuery } from '@tanstack/react-query';

import { bookingQuotesQuery } from '@/services/bookings/booking.cache';

/** Whether a request has a chat with some Service Provider; also true while nobody can tell. */
export function useRequestHasChat(bookingId: string | null | undefined, enabled: boolean): boolean {
  const { data, isError } = useQuery({
    ...bookingQuotesQuery(bookingId ?? ''),
    enabled: enabled && Boolean(bookingId),
  });
  return isError || Boolean(data?.some((quote) => quote.conversationId));
}
