/** One line of a price, so many of something at so much for one: as it is typed, and as it is sent. */
import type { NewQuoteLineItem } from '@/services/quotes/quote.types';
import { formatPHP, parseAmountInput, typedNumber } from '@/utils/money';

export const LINE_TYPES = ['labor', 'materials', 'equipment', 'other'] as const;
export type LineType = (typeof LINE_TYPES)[number];

export const MOST_LINES = 20;
export const LINE_LENGTHS = { description: 500, unit: 30 };
const QUANTITY = { least: 0.01, most: 99_999 };

export interface TypedLine {
  description: string;
  quantity: string;
  unit: string;
  /** Pesos. */
  unitPrice: string;
  itemType: LineType;
}

export const NEW_LINE: TypedLine = {
  description: '',
  quantity: '1',
  unit: 'unit',
  unitPrice: '',
  itemType: 'labor',
};

/** Another quantity, unit or type alone says nothing yet. */
export const isStarted = ({ description, unitPrice }: TypedLine): boolean =>
  `${description}${unitPrice}`.trim() !== '';

/** What was typed so far. A number that can't be read is `NaN`. */
export const readLine = (
  { description, quantity, unit, unitPrice, itemType }: TypedLine,
  readPrice = parseAmountInput,
): NewQuoteLineItem => ({
  description: description.trim(),
  quantity: typedNumber(quantity),
  unit: unit.trim(),
  unitPrice: readPrice(unitPrice) ?? Number.NaN,
  itemType,
});

export const isQuantity = (quantity: number): boolean =>
  quantity >= QUANTITY.least && quantity <= QUANTITY.most;

export const isWhole = ({ description, quantity, unit, unitPrice }: NewQuoteLineItem): boolean =>
  description !== '' &&
  description.length <= LINE_LENGTHS.description &&
  isQuantity(quantity) &&
  Boolean(unit) &&
  (unit ?? '').length <= LINE_LENGTHS.unit &&
  unitPrice >= 1;

/** The finished line, or null while it lacks something. */
export function lineOf(typed: TypedLine): NewQuoteLineItem | null {
  const line = readLine(typed);
  return isWhole(line) ? line : null;
}

/** Why a price that was typed is none. */
export const priceProblem = (text: string): string | null =>
  text.trim() === '' || parseAmountInput(text) ? null : 'Enter a price, like 1,500.00';

/** "2 unit × ₱500.00" */
export const lineWords = ({ quantity, unit, unitPrice }: NewQuoteLineItem): string =>
  `${quantity} ${unit} × ${formatPHP(unitPrice)}`;
