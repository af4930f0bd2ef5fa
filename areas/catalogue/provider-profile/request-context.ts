import { getBookingById } from '@/services/bookings/booking.service';
import { getBookingQuotes, getInvitedProviders } from '@/services/requests/job-request.service';
import type { Quote } from '@/services/quotes/quote.types';

/** What ties a Service Provider to the customer's request; null where nothing says it. */
export interface ProviderRequestContext {
  distanceKm: number | null;
  quote: Quote | null;
  /** The quote that the route names is somebody else's, and this Service Provider has none. */
  isOthersQuote?: true;
  /** For the chat. */
  providerUserId: string | null;
}

type Mention = { distanceKm?: number | null; providerUserId?: string | null };

/**
 * Looks in the request's quotes, then where it was sent, then in the booking itself. What can't be read is left out, but
 * `isReadAgain` fails without the quotes: what stands on the screen stays.
 */
export async function loadRequestContext(
  bookingId: string,
  providerId: string,
  quoteId?: string | null,
  isReadAgain = false,
): Promise<ProviderRequestContext> {
  const context: ProviderRequestContext = { distanceKm: null, quote: null, providerUserId: null };
  const learnFrom = ({ distanceKm, providerUserId }: Mention) => {
    if (typeof distanceKm === 'number') context.distanceKm ??= distanceKm;
    if (providerUserId) context.providerUserId ??= providerUserId;
  };
  const isComplete = () => context.distanceKm !== null && context.providerUserId !== null;

  const quotes = await getBookingQuotes(bookingId).catch((failure: unknown) =>
    isReadAgain ? Promise.reject(failure) : [],
  );
  // A quote of somebody else is never offered on this profile, whatever the route says.
  const own = quotes.filter((quote) => quote.providerId === providerId);
  context.quote = own.find(({ id }) => id === quoteId) ?? own[0] ?? null;
  if (context.quote) learnFrom(context.quote);
  else if (quotes.some(({ id }) => id === quoteId)) context.isOthersQuote = true;
  if (isComplete()) return context;

  const invited = await getInvitedProviders(bookingId).catch(() => []);
  const invitation = invited.find((entry) => entry.providerId === providerId);
  if (invitation) {
    const { distanceKm, state, providerUserId } = invitation;
    learnFrom({ distanceKm, providerUserId: state === 'not_available' ? null : providerUserId });
  }
  if (isComplete()) return context;

  const booking = await getBookingById(bookingId).catch(() => null);
  if (booking?.providerId === providerId) learnFrom(booking);
  return context;
}
