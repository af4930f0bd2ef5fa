import type { NewQuoteLineItem, ReadQuoteLine } from '@/services/quotes/quote.types';

/** Whether the service holds a line as the app sent it. */
export const isSameLine = (sent: NewQuoteLineItem, held: ReadQuoteLine | undefined): boolean =>
  held !== undefined &&
  sent.description === held.description &&
  sent.quantity === held.quantity &&
  (sent.unit ?? '') === (held.unit ?? '') &&
  sent.unitPrice === held.unitPrice;
