/**
 * What a customer does with a quote besides paying it at once: accept it, decline it, or offer another price. Each is
 * carried out once, however often its answer is lost.
 */
import { sendOrFind } from '@/services/http/send-or-find';
import type {
  CounterOffer,
  CounterOfferRequest,
  DeclineQuoteResult,
  Quote,
} from '@/services/quotes/quote.types';
import {
  acceptQuote,
  declineQuote,
  getBookingQuotes,
  getRequestStatus,
  submitQuoteCounterOffer,
} from '@/services/requests/job-request.service';
import type { SavedNotice } from '@/services/requests/job-request.types';

const findQuote = async (bookingId: string, quoteId: string): Promise<Quote | undefined> =>
  (await getBookingQuotes(bookingId)).find(({ id }) => id === quoteId);

/** Makes the request a booking that waits for its payment. */
export async function takeQuote(bookingId: string, quoteId: string): Promise<void> {
  await sendOrFind({
    what: `accept the quote ${quoteId}`,
    send: () => acceptQuote(bookingId, quoteId),
    find: async () => (await findQuote(bookingId, quoteId))?.status === 'accepted',
  });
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
  sendOrFind<DeclineQuoteResult | undefined, DeclineQuoteResult>({
    what: `decline the quote ${quoteId}`,
    send: () => declineQuote(bookingId, quoteId, choice),
    find: async () =>
      (await findQuote(bookingId, quoteId))?.status === 'declined' && afterDeclining(bookingId),
  });

type Terms = Omit<CounterOfferRequest, 'clientRequestId'>;

const isSameOffer = (offer: CounterOffer | null | undefined, terms: Terms): boolean =>
  offer?.proposedAmount === terms.proposedAmount &&
  (offer.preferredDate ?? undefined) === terms.preferredDate &&
  (offer.preferredTimeWindow ?? undefined) === terms.preferredTimeWindow &&
  (offer.note ?? undefined) === terms.note;

/**
 * `quote` is as the customer saw it: an offer that was answered before can't be this one. The service knows the offer by
 * its `clientRequestId`, so a further try does no harm and needn't wait until the service can be asked.
 */
export const sendCounterOffer = (
  { id, bookingId, latestCounterOffer }: Quote,
  { clientRequestId, ...terms }: CounterOfferRequest,
): Promise<SavedNotice | undefined> =>
  sendOrFind<SavedNotice | undefined, SavedNotice>({
    what: `counter-offer ${clientRequestId}`,
    send: () => submitQuoteCounterOffer(bookingId, id, { ...terms, clientRequestId }),
    find: async () => {
      const quote = await findQuote(bookingId, id).catch(() => undefined);
      const offer = quote?.latestCounterOffer;
      const isNews = offer?.status === 'pending' || !isSameOffer(latestCounterOffer, terms);
      return isNews && isSameOffer(offer, terms) && {};
    },
  });
