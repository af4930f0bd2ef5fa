import type { Booking } from '@/services/bookings/booking.types';
import type { Quote } from '@/services/quotes/quote.types';

type Price = { label: 'Job price' | 'Your quote'; centavos: number };

/** What the job brings in; null while there is no price, or none any more. */
export function jobPrice(
  { status, servicePrice }: Pick<Booking, 'status' | 'servicePrice'>,
  quotes: readonly Pick<Quote, 'quotedPrice'>[],
): Price | null {
  if (status.startsWith('cancelled_')) return null;
  const price = servicePrice ?? 0;
  if (price > 0) return { label: 'Job price', centavos: price };
  const quoted = quotes.find(({ quotedPrice }) => (quotedPrice ?? 0) > 0)?.quotedPrice;
  return status === 'quoted' && quoted ? { label: 'Your quote', centavos: quoted } : null;
}

/** Stands for what is left of a price once money went back to the customer: the service doesn't say how much it was. */
export function refundWords(escrowStatus: Booking['escrowStatus']): string | null {
  if (escrowStatus === 'refunded') return 'A full refund was recorded.';
  return escrowStatus === 'partially_refunded' ? 'A partial refund was recorded.' : null;
}
