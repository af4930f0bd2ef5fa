/** The lines of an itemized quote, as they are typed and as they are sent. */
import {
  isQuantity,
  isStarted,
  isWhole,
  LINE_TYPES,
  NEW_LINE,
  readLine,
  type TypedLine,
} from '@/areas/leads/price-line';
import type { QuoteTemplate } from '@/services/provider/provider-tools.types';
import type { NewQuoteLineItem } from '@/services/quotes/quote.types';
import type { ProviderJobRequest } from '@/services/requests/job-request.types';
import {
  formatPHP,
  linesTotalCentavos,
  lineTotalCentavos,
  pesosToCentavos,
  typedNumber,
} from '@/utils/money';

/** One line as it stands in the form. */
export type LineRow = TypedLine & { id: number };

let rowsMade = 0;

export function createEmptyItem(): LineRow {
  rowsMade += 1;
  return { id: rowsMade, ...NEW_LINE };
}

/** What one line comes to, or null while it has no quantity or price. */
export function lineSubtotalCentavos(quantityText: string, unitPriceText: string): number | null {
  const quantity = typedNumber(quantityText);
  const unitPrice = pesosToCentavos(unitPriceText);
  if (!unitPrice || !(quantity > 0) || !Number.isFinite(quantity)) return null;
  return lineTotalCentavos(quantity, unitPrice);
}

/** The lines that somebody has begun. */
export const startedLines = (rows: readonly LineRow[]): NewQuoteLineItem[] =>
  rows.filter(isStarted).map((row) => readLine(row, pesosToCentavos));

/** The price of the whole quote, or null while a line is missing something. */
export function linesTotal(lines: readonly NewQuoteLineItem[]): number | null {
  if (lines.length === 0 || !lines.every(isWhole)) return null;
  return linesTotalCentavos(lines);
}

export function linesProblem(lines: readonly NewQuoteLineItem[], minimum: number): string | null {
  if (lines.every(isWhole))
    return (linesTotal(lines) ?? minimum) < minimum ? tooLittle(minimum) : null;
  const missing = lines.every(({ quantity }) => isQuantity(quantity))
    ? 'Each needs a description, a unit and a price.'
    : 'Quantity must be at least 0.01.';
  return `Complete or remove every started line item. ${missing}`;
}

export const tooLittle = (minimum: number) => `Enter an amount of at least ${formatPHP(minimum)}.`;

// Templates

/** For every quote, for the request's own service, or for the whole category that it belongs to. */
export function fitsRequest(
  { categoryId, subcategoryId }: QuoteTemplate,
  request: Pick<ProviderJobRequest, 'categoryId' | 'subcategoryId'> | undefined,
): boolean {
  if (subcategoryId) return subcategoryId === request?.subcategoryId;
  return !categoryId || categoryId === request?.categoryId;
}

export function rowsOfTemplate({ items }: QuoteTemplate): LineRow[] {
  if (!items?.length) return [createEmptyItem()];
  return items.map(({ description, quantity, unit, unitPrice, itemType }) => ({
    ...createEmptyItem(),
    description,
    quantity: String(quantity),
    unit: unit ?? '',
    unitPrice: String(unitPrice / 100),
    itemType: LINE_TYPES.find((type) => type === itemType) ?? 'labor',
  }));
}
