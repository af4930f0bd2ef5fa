import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';

import type { QuoteDeclineChoice } from '@/areas/quotes/DeclineReasonSheet';
import type { CounterOfferProposal } from '@/areas/quotes/quote-list/counter-offer';
import { QUOTE_CHANGED, QuoteChangedError } from '@/areas/quotes/quote-changed';
import { useDeclineQuote } from '@/areas/quotes/useDeclineQuote';
import { requestStatusRoute } from '@/constants/routes';
import { useGoOn } from '@/hooks/useGoOn';
import { unsentInput, usePress } from '@/hooks/usePress';
import { useStandingTerms } from '@/hooks/useStandingTerms';
import { bookingQuotesQuery, requestChanged } from '@/services/bookings/booking.cache';
import { sendCounterOffer } from '@/services/quotes/quote-answer.service';
import type { DeclineQuoteResult, Quote } from '@/services/quotes/quote.types';
import { showToast } from '@/services/toast.service';
import { readNow } from '@/utils/read-now';
import { uuidV4 } from '@/utils/uuid-v4';

const declineOutcomeCopy = (result: DeclineQuoteResult | undefined): string => {
  if (result?.reopened) return 'Quote declined. Other Service Providers can quote again.';
  return result?.opsReview
    ? 'Quote declined. We are looking for more Service Providers.'
    : 'Quote declined. We let the Service Provider know.';
};

type Counter = {
  quote: Quote;
  offer: CounterOfferProposal;
  terms: string;
  /** The same for the same terms from one try to the next, so that the service takes them once. */
  clientRequestId: string;
};

/** What a customer answers. */
export const termsOf = ({ quotedPrice, earliestDate, earliestTimeWindow }: Quote) => [
  quotedPrice,
  earliestDate,
  earliestTimeWindow,
];

/** Whether a quote that was read later still says what somebody answers. */
const isSameOffer = (seen: Quote, now: Quote | undefined): boolean =>
  !now || JSON.stringify(termsOf(seen)) === JSON.stringify(termsOf(now));

/** Declines a quote or offers another price for it, each in a sheet that stays open until that has worked. */
export function useAnswering(bookingId: string, quotes: readonly Quote[]) {
  const queryClient = useQueryClient();
  const { goOn } = useGoOn();
  const [declining, setDeclining] = useState<Quote | null>(null);
  const [countering, setCountering] = useState<Quote | null>(null);
  const closeCounterOffer = () => setCountering(null);
  const asItIsNow = (quote: Quote | null) => quotes.find(({ id }) => id === quote?.id);

  async function checkOffer(seen: Quote): Promise<void> {
    const read = await readNow(queryClient, {
      ...bookingQuotesQuery(bookingId),
      // Somebody waits for it.
      retry: false,
    });
    const now = read.find(({ id }) => id === seen.id);
    if (!isSameOffer(seen, now)) throw new QuoteChangedError();
  }

  // The price that the counter-offer is made for, and what the sheet suggests by it.
  const offeredFor = asItIsNow(countering) ?? countering;
  const haveTermsStood = useStandingTerms(offeredFor ? termsOf(offeredFor) : undefined);

  const decline = useDeclineQuote(bookingId, {
    done: declineOutcomeCopy,
    onDone: (result) => {
      setDeclining(null);
      if (result?.bookingStatus === 'requested') goOn(requestStatusRoute(bookingId));
    },
  });

  // Nobody declines for good what they haven't seen. An answer under way finds out by itself.
  const [changes, setChanges] = useState(0);
  if (declining && !decline.isBusy && !isSameOffer(declining, asItIsNow(declining))) {
    setDeclining(null);
    setChanges(changes + 1);
  }
  useEffect(() => {
    if (changes > 0) showToast(QUOTE_CHANGED, 'warning');
  }, [changes]);

  const what = `counter-offer on ${bookingId}`;
  const counter = usePress({
    what,
    send: ({ quote, offer, clientRequestId }: Counter) =>
      sendCounterOffer(quote, { ...offer, clientRequestId }),
    changed: () => void requestChanged(queryClient, bookingId),
    done: (result) =>
      result?.contactNotice
        ? [result.contactNotice, 'info']
        : 'Counter-offer sent to the Service Provider.',
    onDone: closeCounterOffer,
    failed: 'Could not send your counter-offer. Try again.',
  });

  return {
    isBusy: decline.isBusy || counter.isBusy,
    declining,
    openDecline: setDeclining,
    closeDecline: () => setDeclining(null),
    isDeclining: decline.isBusy,
    decline: (choice: QuoteDeclineChoice) => {
      if (declining)
        decline.press({ quoteId: declining.id, choice, check: () => checkOffer(declining) });
    },
    countering: offeredFor,
    openCounterOffer: setCountering,
    closeCounterOffer,
    isCountering: counter.isBusy,
    counter: (offer: CounterOfferProposal) => {
      if (!countering) return;
      if (!haveTermsStood()) return showToast(QUOTE_CHANGED, 'warning');
      const terms = JSON.stringify([countering.id, offer]);
      const last = unsentInput<Counter>(queryClient, what);
      const clientRequestId = last?.terms === terms ? last.clientRequestId : uuidV4();
      counter.press({ quote: countering, offer, terms, clientRequestId });
    },
  };
}

export type Answering = ReturnType<typeof useAnswering>;
