/** The lines of a quote template, as they are typed and as they are kept. */
import { lineOf, priceProblem, readLine, type TypedLine } from '@/areas/leads/price-line';
import type { QuoteTemplate } from '@/services/provider/provider-tools.types';
import type { NewQuoteLineItem } from '@/services/quotes/quote.types';
import { counted } from '@/utils/duration-format';
import { formatPHP, linesTotalCentavos } from '@/utils/money';

const DEAREST = 100_000_000;

const isTooDear = (line: NewQuoteLineItem) => line.unitPrice > DEAREST;

export const itemPriceProblem = (typed: TypedLine): string | null =>
  isTooDear(readLine(typed))
    ? `The most for one item is ${formatPHP(DEAREST)}`
    : priceProblem(typed.unitPrice);

/** The item that the fields make, or null while one of them doesn't do. */
export function itemOf(typed: TypedLine): NewQuoteLineItem | null {
  const line = lineOf(typed);
  return line && !isTooDear(line) ? line : null;
}

const templateTotal = ({ items }: QuoteTemplate): number => linesTotalCentavos(items ?? []);

/** "2 items · ₱1,117.50" */
export const contentLine = (template: QuoteTemplate): string =>
  `${counted(template.items?.length ?? 0, 'item')} · ${formatPHP(templateTotal(template))}`;
