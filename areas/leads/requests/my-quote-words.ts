/** What the card of a sent quote says. */
import { placeWords } from '@/areas/leads/lead-words';
import type { MyQuoteItem } from '@/services/quotes/quote.types';
import { instantOf, MINUTE_MS, type DateInput } from '@/utils/manila-clock';
import { formatAgeInside } from '@/utils/manila-date';

/** "Expires in 1h 30m", and from a day on "Expires in 2d 5h" */
export function quoteExpiryLabel(expiresAt: DateInput, now: number = Date.now()): string | null {
  const end = instantOf(expiresAt);
  if (end === null) return null;
  const minutes = Math.floor((end - now) / MINUTE_MS);
  if (minutes <= 0) return 'Expired';
  const hours = Math.floor(minutes / 60);
  const parts =
    hours < 24
      ? [hours > 0 && `${hours}h`, minutes % 60 > 0 && `${minutes % 60}m`]
      : [`${Math.floor(hours / 24)}d`, hours % 24 > 0 && `${hours % 24}h`];
  return `Expires in ${parts.filter(Boolean).join(' ')}`;
}

/** "Lahug, Cebu City · Sent 5m ago" */
export const sentLine = (quote: MyQuoteItem, now: number): string =>
  [placeWords(quote), quote.createdAt && `Sent ${formatAgeInside(quote.createdAt, now)}`]
    .filter(Boolean)
    .join(' · ');
