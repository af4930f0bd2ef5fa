import { useIsMutating, useMutation, useQueryClient } from '@tanstack/react-query';

import type { QuoteDeclineChoice } from '@/areas/quotes/DeclineReasonSheet';
import { requestChanged } from '@/services/bookings/booking.cache';
import { getErrorMessage } from '@/services/http/error-message';
import { refuseQuote } from '@/services/quotes/quote-answer.service';
import type { DeclineQuoteResult } from '@/services/quotes/quote.types';
import { showToast } from '@/services/toast.service';

/** Declines a quote, or says why that didn't work. Either way the quotes are read anew. */
export function useDeclineQuote(
  bookingId: string,
  onDeclined: (result: DeclineQuoteResult | undefined) => void,
) {
  const queryClient = useQueryClient();
  const mutationKey = ['decline-quote', bookingId];
  const isDeclining = useIsMutating({ mutationKey }) > 0;
  const { mutate } = useMutation({
    mutationKey,
    mutationFn: ({ quoteId, choice }: { quoteId: string; choice: QuoteDeclineChoice }) =>
      refuseQuote(bookingId, quoteId, choice),
    onSuccess: onDeclined,
    onError: (error) => {
      const fallback = 'Could not decline this quote. Check your connection and try again.';
      showToast(getErrorMessage(error, fallback), 'error');
    },
    onSettled: () => void requestChanged(queryClient, bookingId),
  });
  return {
    isDeclining,
    decline: (quoteId: string, choice: QuoteDeclineChoice) => {
      // A second tap may come before the button is drawn as off.
      if (queryClient.isMutating({ mutationKey }) === 0) mutate({ quoteId, choice });
    },
  };
}
