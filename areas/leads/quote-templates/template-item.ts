/** The lines of a quote template, as they are typed and as they are kept. */
import type { QuoteTemplate } from '@/services/provider/provider-tools.types';
import type { NewQuoteLineItem } from '@/services/quotes/quote.types';
import { formatPHP, linesTotalCentavos, parseAmountInput } from '@/utils/money';

export const MOST_ITEMS = 20;
export const ITEM_LENGTHS = { description: 500, quantity: 8, unit: 30, price: 13 };
const DEAREST = 100_000_000;

/** One item before it is added. */
export interface ItemFields {
  description: string;
  quantity: string;
  unit: string;
  /** Pesos. */
  price: string;
}

export const EMPTY_ITEM: ItemFields = { description: '', quantity: '1', unit: 'unit', price: '' };

export function priceProblem(text: string): string | null {
  if (text.trim() === '') return null;
  const price = parseAmountInput(text);
  if (!price) return 'Enter a price, like 1,500.00';
  return price > DEAREST ? `The most for one item is ${formatPHP(DEAREST)}` : null;
}

/** The item that the fields make, or null while one of them doesn't do. */
export function itemOf(fields: ItemFields): NewQuoteLineItem | null {
  const description = fields.description.trim();
  const unit = fields.unit.trim();
  const quantity = Number(fields.quantity);
  const unitPrice = parseAmountInput(fields.price);
  const isComplete =
    description !== '' &&
    description.length <= ITEM_LENGTHS.description &&
    unit !== '' &&
    unit.length <= ITEM_LENGTHS.unit &&
    quantity >= 0.01 &&
    quantity <= 99_999;
  if (!isComplete || !unitPrice || unitPrice > DEAREST) return null;
  return { description, quantity, unit, unitPrice, itemType: 'labor' };
}

const templateTotal = ({ items }: QuoteTemplate): number => linesTotalCentavos(items ?? []);

/** "2 items · ₱1,117.50" */
export function contentLine(template: QuoteTemplate): string {
  const count = template.items?.length ?? 0;
  return `${count} item${count === 1 ? '' : 's'} · ${formatPHP(templateTotal(template))}`;
}
