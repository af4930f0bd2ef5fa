/** The order in which quotes are compared, and how many stand beside each other. */
import type { Quote } from '@/services/quotes/quote.types';
import { isNumber } from '@/utils/records';
import type { ChoiceOption } from '@/utils/tab-labels';

type QuoteOrder = 'price' | 'rating' | 'distance';
/** The empty word keeps the service's order. */
export type SortKey = QuoteOrder | '';

/** Infinity less infinity is no number, so equal ones are told apart first. */
const ascending = (one: number, other: number) => (one === other ? 0 : one - other);

const distanceOf = ({ distanceKm }: Quote) => (isNumber(distanceKm) ? distanceKm : Infinity);
/** Nobody has rated them yet, whatever number stands there. */
const isUnrated = ({ provider }: Quote) => !provider || provider.isNew === true;

const COMPARE: Readonly<Record<QuoteOrder, (one: Quote, other: Quote) => number>> = {
  price: (one, other) => ascending(one.quotedPrice, other.quotedPrice),
  rating: (one, other) =>
    ascending(Number(isUnrated(one)), Number(isUnrated(other))) ||
    ascending(other.provider?.ratingAverage ?? 0, one.provider?.ratingAverage ?? 0) ||
    ascending(other.provider?.ratingCount ?? 0, one.provider?.ratingCount ?? 0),
  distance: (one, other) => ascending(distanceOf(one), distanceOf(other)),
};

export const sortQuotes = (quotes: readonly Quote[], key: SortKey): Quote[] =>
  key === '' ? [...quotes] : [...quotes].sort(COMPARE[key]);

/** "Nearest" needs to know how far each of them is away. */
export function sortOptions(quotes: readonly Quote[]): ChoiceOption<QuoteOrder>[] {
  if (quotes.length < 2) return [];
  return [
    { value: 'price', label: 'Lowest price' },
    { value: 'rating', label: 'Top rated' },
    ...(quotes.every(({ distanceKm }) => isNumber(distanceKm))
      ? [{ value: 'distance', label: 'Nearest' } as const]
      : []),
  ];
}

const SPLIT_FROM = 900;
const TWO_COLUMNS_FROM = 740;
const THREE_COLUMNS_FROM = 1120;

export const hasRoomBeside = (width: number): boolean => width >= SPLIT_FROM;

export function columnsFor(width: number, count: number): 1 | 2 | 3 {
  if (count >= 3 && width >= THREE_COLUMNS_FROM) return 3;
  return count >= 2 && width >= TWO_COLUMNS_FROM ? 2 : 1;
}
