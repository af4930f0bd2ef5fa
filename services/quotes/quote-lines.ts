import type { NewQuoteLineItem, ReadQuoteLine } from '@/services/quotes/quote.types';
import { isSameValue } from '@/utils/same-value';

const FIELDS = ['description', 'quantity', 'unit', 'unitPrice'] as const;

/** Whether the service holds a line as the app sent it. */
export const isSameLine = (sent: NewQuoteLineItem, held: ReadQuoteLine | undefined): boolean =>
  held !== undefined && FIELDS.every((name) => isSameValue(held[name], sent[name]));
