/** The quote form: its fields, what is still missing, and the quote that they make. */
import { listed } from '@/areas/leads/lead-words';
import {
  createEmptyItem,
  linesTotal,
  startedLines,
  type LineRow,
} from '@/areas/leads/quote-builder/line-items';
import { NO_SLOT, type TimeSlot } from '@/areas/requests/TimeSlotPicker';
import type { QuoteSubmission } from '@/services/quotes/quote.types';
import type { ProviderJobRequest } from '@/services/requests/job-request.types';
import { pesosToCentavos, typedNumber } from '@/utils/money';

export const INCLUDED_LENGTH = { least: 10, most: 300 };

export interface QuoteFields {
  /** Pesos, as typed. */
  price: string;
  acceptsBudget: boolean;
  isItemized: boolean;
  rows: LineRow[];
  jobLength: string;
  jobLengthUnit: 'hours' | 'days';
  included: string;
  couldChangeIf: string;
  slot: TimeSlot;
}

export const emptyQuote = (): QuoteFields => ({
  price: '',
  acceptsBudget: false,
  isItemized: false,
  rows: [createEmptyItem()],
  jobLength: '',
  jobLengthUnit: 'hours',
  included: '',
  couldChangeIf: '',
  slot: NO_SLOT,
});

/** Whether somebody has typed something. */
export const isBegun = ({ price, rows, jobLength, included, couldChangeIf }: QuoteFields) =>
  [price, jobLength, included, couldChangeIf].some((text) => text.trim() !== '') ||
  startedLines(rows).length > 0;

/** The customer's budget where it can be the price. */
export function acceptableBudget(
  request: Pick<ProviderJobRequest, 'budgetMax' | 'budgetUnknown'> | undefined,
  minimum: number,
): number | null {
  const budget = request?.budgetUnknown ? null : request?.budgetMax;
  return typeof budget === 'number' && budget >= minimum ? budget : null;
}

/** The price in centavos; 0 while there is none. What another way of pricing hides doesn't count. */
export function priceOf(fields: QuoteFields, budget: number | null): number {
  if (fields.acceptsBudget && budget !== null) return budget;
  if (fields.isItemized) return linesTotal(startedLines(fields.rows)) ?? 0;
  return pesosToCentavos(fields.price) ?? 0;
}

type JobLength = Pick<QuoteSubmission, 'estimatedDays' | 'estimatedDurationMinutes'>;

/** How long the job takes, nothing when that is left open, or null for what can't be. */
export function jobLengthOf({ jobLength, jobLengthUnit }: QuoteFields): JobLength | null {
  if (jobLength.trim() === '') return {};
  const length = typedNumber(jobLength);
  if (jobLengthUnit === 'days')
    return Number.isInteger(length) && length >= 1 && length <= 365
      ? { estimatedDays: length }
      : null;
  const minutes = Math.round(length * 60);
  return minutes >= 15 && minutes <= 1440 ? { estimatedDurationMinutes: minutes } : null;
}

type Standing = { budget: number | null; minimum: number; isSlotFree: boolean };

/** What the quote still needs, in the order of the form. */
export function missingParts(
  fields: QuoteFields,
  { budget, minimum, isSlotFree }: Standing,
): string[] {
  const { length } = fields.included.trim();
  const isIncludedClear = length >= INCLUDED_LENGTH.least && length <= INCLUDED_LENGTH.most;
  return [
    priceOf(fields, budget) < minimum && 'your price',
    !isIncludedClear && 'what is included',
    !isSlotFree && 'your earliest date and time window',
    jobLengthOf(fields) === null && 'a valid job length',
  ].filter((part) => part !== false);
}

/** "To send, add your price, what is included and a valid job length." */
export const sendHint = (missing: readonly string[]): string => `To send, add ${listed(missing)}.`;

/** The quote of a form in which nothing is missing. */
export function quoteOf(
  fields: QuoteFields,
  budget: number | null,
  clientRequestId: string,
): QuoteSubmission {
  const couldChangeIf = fields.couldChangeIf.trim();
  const acceptsBudget = fields.acceptsBudget && budget !== null;
  return {
    quotedPrice: priceOf(fields, budget),
    description: fields.included.trim(),
    ...(couldChangeIf ? { couldChangeIf } : {}),
    earliestDate: fields.slot.date ?? '',
    earliestTimeWindow: fields.slot.window ?? 'morning',
    clientRequestId,
    ...(acceptsBudget ? { acceptBudget: true } : {}),
    ...(fields.isItemized && !acceptsBudget ? { lineItems: startedLines(fields.rows) } : {}),
    ...jobLengthOf(fields),
  };
}
