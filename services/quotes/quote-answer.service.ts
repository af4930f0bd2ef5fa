/** What a customer does with a quote besides paying it at once: accept it, decline it, or offer another price. */
import { ApiError } from '@/services/http/api-client.service';
import { sendUnderId, sendOrCheck } from '@/services/http/send-once';
import type {
  CounterOfferRequest,
  DeclineQuoteResult,
  Quote,
  QuoteConfirmPreview,
} from '@/services/quotes/quote.types';
import {
  acceptQuote,
  declineQuote,
  getBookingQuotes,
  getConfirmPreview,
  getRequestStatus,
  submitQuoteCounterOffer,
} from '@/services/requests/job-request.service';
import type { SavedNotice } from '@/services/requests/job-request.types';

const isQuoteNow = async (status: string, bookingId: string, quoteId: string): Promise<boolean> =>
  (await getBookingQuotes(bookingId)).some(
    (quote) => quote.id === quoteId && quote.status === status,
  );

export const isRefusedAsGone = (error: unknown): boolean =>
  error instanceof ApiError && (error.status === 404 || error.status === 409);

/** It can't be chosen any more because this customer has chosen it. */
export class QuoteTakenError extends ApiError {}

/** What choosing a quote now would mean. */
export async function readConfirmPreview(
  bookingId: string,
  quoteId: string,
): Promise<QuoteConfirmPreview> {
  try {
    return await getConfirmPreview(bookingId, quoteId);
  } catch (failure) {
    const isTaken =
      isRefusedAsGone(failure) &&
      (await isQuoteNow('accepted', bookingId, quoteId).catch(() => false));
    throw isTaken ? new QuoteTakenError(409, null, 'This quote is chosen.') : failure;
  }
}

/** Makes the request a booking that waits for its payment. */
export async function takeQuote(bookingId: string, quoteId: string): Promise<void> {
  await sendOrCheck(
    () => acceptQuote(bookingId, quoteId),
    () => isQuoteNow('accepted', bookingId, quoteId),
  );
}

/** What became of the request after a quote was declined; nothing where the service can't say. */
async function afterDeclining(bookingId: string): Promise<DeclineQuoteResult> {
  const request = await getRequestStatus(bookingId).catch(() => null);
  return {
    bookingStatus: request?.status,
    reopened: request?.stage === 'reopened',
    opsReview: Boolean(request?.opsReviewAt),
  };
}

export const refuseQuote = (
  bookingId: string,
  quoteId: string,
  choice: Parameters<typeof declineQuote>[2],
): Promise<DeclineQuoteResult | undefined> =>
  sendOrCheck(
    () => declineQuote(bookingId, quoteId, choice),
    async () =>
      (await isQuoteNow('declined', bookingId, quoteId)) && (await afterDeclining(bookingId)),
  );

export const sendCounterOffer = (
  { id, bookingId }: Quote,
  offer: CounterOfferRequest,
): Promise<SavedNotice | undefined> =>
  sendUnderId(() => submitQuoteCounterOffer(bookingId, id, offer));
