/** An extra charge as it is typed, what the service lets it be, and what is left of it. */
import { z } from 'zod';

import { isStarted, LINE_TYPES, NEW_LINE, type TypedLine } from '@/areas/leads/price-line';
import type { ChangeOrderLimits, NewChangeOrder } from '@/services/bookings/booking.types';
import { platformConfig } from '@/services/config/platform-config';
import { estimateProviderCommission } from '@/services/leads/provider-commission';
import type { CommissionPreview } from '@/services/provider/provider-self.types';
import { type NewQuoteLineItem, quoteLineItemRecord } from '@/services/quotes/quote.types';
import { formatPHP, linesTotalCentavos, parseAmountInput } from '@/utils/money';
import { lazy } from '@/utils/record-fields';

export const EXTRA_CHARGE_ITEM_TYPES = [
  { value: 'materials', label: 'Materials' },
  { value: 'labor', label: 'Labour' },
  { value: 'equipment', label: 'Equipment' },
  { value: 'other', label: 'Other' },
] as const;

export const DESCRIPTION = { least: 10, most: 2000 };
export const PHOTOS_MAX = 10;
/** Where the service doesn't name its limit: half the job's price, and never more than this. */
const HIGHEST_FALLBACK_CENTAVOS = 1_000_000;

/** The line that is being written. */
export const EMPTY_LINE: TypedLine = { ...NEW_LINE, itemType: 'materials' };

export interface ChargeFields {
  description: string;
  amount: string;
  isItemized: boolean;
  lines: readonly NewQuoteLineItem[];
}

/** What the phone keeps of the form while Android may end the app. */
export const typedChargeRecord = lazy(() =>
  z.object({
    fields: z.object({
      description: z.string(),
      amount: z.string(),
      isItemized: z.boolean(),
      lines: z.array(quoteLineItemRecord()),
    }),
    draft: z.object({
      description: z.string(),
      quantity: z.string(),
      unit: z.string(),
      unitPrice: z.string(),
      itemType: z.enum(LINE_TYPES),
    }),
  }),
);

export const isBegun = ({ description, amount, lines }: ChargeFields, line: TypedLine): boolean =>
  lines.length > 0 || `${description}${amount}`.trim() !== '' || isStarted(line);

const usesLines = ({ isItemized, lines }: ChargeFields) => isItemized && lines.length > 0;

/** What the customer is asked for; null while there is no such amount. */
export function amountOf(fields: ChargeFields): number | null {
  const amount = usesLines(fields)
    ? linesTotalCentavos(fields.lines)
    : parseAmountInput(fields.amount);
  return amount && Number.isSafeInteger(amount) ? amount : null;
}

export const chargeToSend = (fields: ChargeFields, photos: string[]): NewChangeOrder => ({
  description: fields.description.trim(),
  ...(usesLines(fields)
    ? { lineItems: [...fields.lines] }
    : { additionalAmount: amountOf(fields) ?? 0 }),
  ...(photos.length > 0 ? { photos } : {}),
});

const isLimit = (value: unknown): value is number =>
  Number.isSafeInteger(value) && Number(value) >= 0;

/** The least and the most that a charge may be; null for no upper limit. */
export function limitsOf(
  limits: ChangeOrderLimits | undefined,
  servicePrice: number,
): { minimum: number; cap: number | null } {
  const { minAmountCentavos: least, maxAmountCentavos: most } = limits ?? {};
  // From 0 to 0 says nothing; from more than 0 to 0 that nothing can be added.
  if (isLimit(least) && isLimit(most)) return { minimum: least, cap: most || (least ? 0 : null) };
  const half = Math.floor(servicePrice / 2);
  return {
    minimum: platformConfig.minimumChangeOrderAmount,
    cap: half > 0 ? Math.min(half, HIGHEST_FALLBACK_CENTAVOS) : null,
  };
}
type ChargeLimits = ReturnType<typeof limitsOf>;

/** What is still missing; null when the charge can go out. */
export function chargeProblem(fields: ChargeFields, { minimum, cap }: ChargeLimits): string | null {
  const amount = amountOf(fields);
  if (cap !== null && minimum > cap)
    return `An extra charge cannot be sent on this job: the smallest allowed (${formatPHP(minimum)}) is more than the most for this job (${formatPHP(cap)}). Message support.`;
  if (fields.description.trim().length < DESCRIPTION.least)
    return 'Say what the extra charge is for.';
  if (fields.isItemized && fields.lines.length === 0) return 'Add at least one item.';
  if (amount === null)
    return usesLines(fields) ? 'Add at least one item with a price.' : 'Enter the amount.';
  if (amount < minimum) return `The minimum is ${formatPHP(minimum)}.`;
  return cap !== null && amount > cap ? `The most you can add is ${formatPHP(cap)}.` : null;
}

/**
 * What the charge adds to the commission on the whole job. Both commissions are rounded by themselves, as the service
 * does it. Null while the booking's terms aren't fixed.
 */
export function commissionOnTop(amount: number | null, preview: CommissionPreview | undefined) {
  const price = preview?.extraWorkServicePriceCentavos;
  const points = preview?.commissionRateBasisPoints;
  const isFixed =
    preview?.isFixedForBooking === true && Number.isSafeInteger(price) && Number.isInteger(points);
  if (!isFixed || !price || price < 0 || amount === null) return null;
  const before = estimateProviderCommission(price, preview);
  const after = estimateProviderCommission(price + amount, preview);
  if (!before || !after) return null;
  const change = after.amountCentavos - before.amountCentavos;
  return { rate: after.rate, change, earnings: amount - change };
}
