import { useQuery } from '@tanstack/react-query';

import { ownQuoteState } from '@/areas/leads/quote-builder/own-quote-state';
import type { QuoteRequest } from '@/areas/leads/quote-builder/useQuoteRequest';
import { MY_QUOTES_KEY, providerWorkKeys } from '@/services/provider/provider-work.cache';
import { getOwnQuote } from '@/services/quotes/own-quote.service';
import type { OwnQuote } from '@/services/quotes/quote.types';
import { getMyQuotes } from '@/services/requests/job-request.service';

/** The Service Provider's quote on the request: how it stands, and all that it says. */
export function useOwnQuote(quoted: QuoteRequest, quote: OwnQuote, now: number) {
  const { id, ownerId } = quoted;
  const full = useQuery({
    queryKey: [...providerWorkKeys(id).ownQuote, ownerId],
    queryFn: () => getOwnQuote(id, quote.id),
    staleTime: 0,
    refetchInterval: quoted.lookAgainWhileUnheard,
  });
  const list = useQuery({
    queryKey: [...MY_QUOTES_KEY, ownerId],
    queryFn: () => getMyQuotes('all', 1),
    enabled: !quote.displayStatus,
    staleTime: 15_000,
  });
  const listed = list.data?.quotes.find(({ quoteId }) => quoteId === quote.id);

  return {
    full: full.data,
    offer: full.data?.latestCounterOffer ?? quote.latestCounterOffer ?? null,
    state: ownQuoteState(quote, quote.displayStatus || listed?.displayStatus, list.isFetched, now),
    /** What is shown was read earlier: it is being read again, or that has failed. */
    isReadEarlier: full.isRefetching || full.isRefetchError,
    hasFailed: quoted.isFailed || full.isError,
    isReading: quoted.isReading || full.isFetching,
    readAgain: () => {
      quoted.retry();
      void full.refetch();
    },
    /**
     * The full quote for a change of it. A read that is under way is waited for, and one that failed is tried again: an
     * older copy would undo newer changes.
     */
    readCurrent: async () =>
      full.isSuccess && !full.isFetching
        ? full.data
        : (await full.refetch({ cancelRefetch: false, throwOnError: true })).data,
    /** As it stands at this moment: a read that is under way may have been answered before. */
    readAnew: async () => (await full.refetch({ throwOnError: true })).data,
  };
}

export type OwnQuoteOnRequest = ReturnType<typeof useOwnQuote>;
