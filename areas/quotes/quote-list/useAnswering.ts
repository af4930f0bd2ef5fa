import { useIsMutating, useMutation, useQueryClient } from '@tanstack/react-query';
import { useRef, useState } from 'react';

import type { QuoteDeclineChoice } from '@/areas/quotes/DeclineReasonSheet';
import type { CounterOfferProposal } from '@/areas/quotes/quote-list/CounterOfferSheet';
import { useDeclineQuote } from '@/areas/quotes/useDeclineQuote';
import { Routes } from '@/constants/routes';
import { useGoOn } from '@/hooks/useGoOn';
import { requestChanged } from '@/services/bookings/booking.cache';
import { getErrorMessage } from '@/services/http/error-message';
import { sendCounterOffer } from '@/services/quotes/quote-answer.service';
import type { DeclineQuoteResult, Quote } from '@/services/quotes/quote.types';
import { showToast } from '@/services/toast.service';
import { uuidV4 } from '@/utils/uuid-v4';

const declineOutcomeCopy = (result: DeclineQuoteResult | undefined): string => {
  if (result?.reopened) return 'Quote declined. Other Service Providers can quote again.';
  return result?.opsReview
    ? 'Quote declined. We are looking for more Service Providers.'
    : 'Quote declined. We let the Service Provider know.';
};

/**
 * Declines a quote or offers another price for it. A sheet keeps the quote as it was when it was opened: what comes in
 * meanwhile must not wipe what is being typed.
 */
export function useAnswering(bookingId: string) {
  const queryClient = useQueryClient();
  const { goOn } = useGoOn();
  const [declining, setDeclining] = useState<Quote | null>(null);
  const [countering, setCountering] = useState<Quote | null>(null);
  /** The same offer keeps its id from one try to the next, so that the service takes it once. */
  const lastOffer = useRef<{ terms: string; id: string } | null>(null);

  const { isDeclining, decline } = useDeclineQuote(bookingId, (result) => {
    setDeclining(null);
    showToast(declineOutcomeCopy(result), 'success');
    if (result?.bookingStatus === 'requested')
      goOn({ pathname: Routes.CUSTOMER.BOOKING_REQUEST_STATUS, params: { bookingId } });
  });

  const mutationKey = ['counter-offer', bookingId];
  // Also one that an earlier visit has sent, and whose answer is still to come.
  const isCountering = useIsMutating({ mutationKey }) > 0;
  const { mutate: sendOffer } = useMutation({
    mutationKey,
    mutationFn: ({ quote, offer }: { quote: Quote; offer: CounterOfferProposal }) => {
      const { proposedAmount, preferredDate, preferredTimeWindow, note } = offer;
      const terms = [quote.id, proposedAmount, preferredDate, preferredTimeWindow, note].join('|');
      if (lastOffer.current?.terms !== terms) lastOffer.current = { terms, id: uuidV4() };
      return sendCounterOffer(quote, { ...offer, clientRequestId: lastOffer.current.id });
    },
    onSuccess: (result) => {
      lastOffer.current = null;
      setCountering(null);
      if (result?.contactNotice) showToast(result.contactNotice, 'info');
      else showToast('Counter-offer sent to the Service Provider.', 'success');
    },
    onError: (error) =>
      showToast(getErrorMessage(error, 'Could not send your counter-offer. Try again.'), 'error'),
    onSettled: () => void requestChanged(queryClient, bookingId),
  });

  return {
    isBusy: isDeclining || isCountering,
    declining,
    openDecline: setDeclining,
    closeDecline: () => setDeclining(null),
    isDeclining,
    decline: (choice: QuoteDeclineChoice) => {
      if (declining) decline(declining.id, choice);
    },
    countering,
    openCounterOffer: setCountering,
    closeCounterOffer: () => {
      lastOffer.current = null;
      setCountering(null);
    },
    isCountering,
    counter: (offer: CounterOfferProposal) => {
      if (countering && queryClient.isMutating({ mutationKey }) === 0)
        sendOffer({ quote: countering, offer });
    },
  };
}

export type Answering = ReturnType<typeof useAnswering>;
