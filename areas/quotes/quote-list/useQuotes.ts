import { useQuery } from '@tanstack/react-query';

import { useMinute } from '@/hooks/useNow';
import { useRequestPolling } from '@/hooks/usePollWhileFocused';
import { useRefetchOnFocusWhenStale } from '@/hooks/useRefetchOnFocusWhenStale';
import { useRequestConfig } from '@/hooks/useRequestConfig';
import { useSteadyRead } from '@/hooks/useSteadyRead';
import {
  bookingQuery,
  bookingQuotesQuery,
  requestStatusQuery,
} from '@/services/bookings/booking.cache';
import { walletQuery } from '@/services/payments/wallet.cache';
import { isQuoteLive } from '@/services/quotes/quote-state';

const WALLET_FRESH_MS = 30_000;

/** The quotes on a request, and what is told beside them. `wantsBooking` where there is room for the request itself. */
export function useQuotes(bookingId: string, wantsBooking: boolean) {
  const config = useRequestConfig();
  const minute = useMinute();
  const quotesRead = useSteadyRead(
    useQuery({ ...bookingQuotesQuery(bookingId), refetchInterval: useRequestPolling() }),
  );
  useRefetchOnFocusWhenStale(quotesRead);
  const { data: request, isPending: isRequestPending } = useQuery(requestStatusQuery(bookingId));
  const isClosed = request?.stage === 'closed';
  const { data: booking = null } = useQuery({
    ...bookingQuery(bookingId),
    enabled: isClosed || wantsBooking,
  });
  const { data: wallet } = useQuery({ ...walletQuery, staleTime: WALLET_FRESH_MS });

  // What has just been read is judged by the time at which it came.
  const now = Math.max(minute, quotesRead.dataUpdatedAt);
  const { data: quotes = [], isFetching, isError } = quotesRead;
  const withoutQuotes = isError && !isFetching ? 'failed' : 'loading';
  return {
    bookingId,
    state: quotesRead.data ? 'ready' : withoutQuotes,
    /** The last read failed, and earlier quotes are shown. */
    isBehind: isError,
    isReading: isFetching,
    retry: () => void quotesRead.refetch(),
    live: quotes.filter((quote) => isQuoteLive(quote, now)),
    earlier: quotes.filter((quote) => !isQuoteLive(quote, now)),
    request: isRequestPending ? 'loading' : request ? 'known' : 'unknown',
    serviceName: request?.serviceName ?? null,
    isClosed,
    booking,
    balance: wallet?.availableBalance ?? null,
    config,
    now,
  } as const;
}

export type Quotes = ReturnType<typeof useQuotes>;
