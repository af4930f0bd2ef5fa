import { queryOptions, useQuery } from '@tanstack/react-query';

import { getBookingQuotes } from '@/services/requests/job-request.service';

/** The quotes on a request: one cached list for every screen that shows them. */
export const bookingQuotesQuery = (bookingId: string) =>
  queryOptions({
    queryKey: ['bookingQuotes', bookingId],
    queryFn: () => getBookingQuotes(bookingId),
    staleTime: 30_000,
  });

/** Whether a request has a chat with some Service Provider; also true while nobody can tell. */
export function useRequestHasChat(bookingId: string | null | undefined, enabled: boolean): boolean {
  const { data, isError } = useQuery({
    ...bookingQuotesQuery(bookingId ?? ''),
    enabled: enabled && Boolean(bookingId),
  });
  return isError || Boolean(data?.some((quote) => quote.conversationId));
}
