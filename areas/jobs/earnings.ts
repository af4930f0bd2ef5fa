import type { Booking } from '@/services/bookings/booking.types';
import { estimateProviderCommission } from '@/services/leads/provider-commission';
import type { CommissionPreview } from '@/services/provider/provider-self.types';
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

interface Earnings {
  /** Null while the terms are unknown. */
  rate: number | null;
  commission: number;
  fee: number;
  isFeeEstimate: boolean;
  net: number;
}

/** What is left of a price; all of it while the commission is unknown. */
export function earningsOf(price: number, preview: CommissionPreview | null | undefined): Earnings {
  const estimate = estimateProviderCommission(price, preview);
  const { status, centavos } = preview?.processorFee ?? {};
  const fee = status !== 'none' && centavos && centavos > 0 ? centavos : 0;
  const commission = estimate?.amountCentavos ?? 0;
  return {
    rate: estimate?.rate ?? null,
    commission,
    fee,
    isFeeEstimate: status === 'estimate',
    net: price - commission - fee,
  };
}
