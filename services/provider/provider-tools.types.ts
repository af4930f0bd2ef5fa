/** What a Service Provider keeps to work faster. Amounts are whole centavos. */
import { quoteLineItemRecord, type NewQuoteLineItem } from '@/services/quotes/quote.types';
import {
  givenText,
  id,
  lazy,
  list,
  number,
  record,
  text,
  type RecordOf,
} from '@/utils/record-fields';

export const quoteTemplateRecord = lazy(() =>
  record({
    id: id(),
    name: givenText(),
    items: list(quoteLineItemRecord()),
    /** Without either id the template is for every quote; with a service, for that one alone. */
    categoryId: text(),
    subcategoryId: text(),
  }),
);
/** Lines that are quoted often, kept under a name. */
export type QuoteTemplate = RecordOf<typeof quoteTemplateRecord>;

export interface NewQuoteTemplate {
  name: string;
  items: NewQuoteLineItem[];
  categoryId?: string;
  subcategoryId?: string;
}

export const categoryInsightRecord = lazy(() =>
  record({
    /** None for jobs outside any category. */
    categoryId: text(),
    categoryName: givenText(),
    jobCount: number(),
    completedCount: number(),
    avgRating: number(),
    /** The prices of the finished jobs, before commission. */
    completedValue: number(),
  }),
);
/** What one category of services brought in. */
export type CategoryInsight = RecordOf<typeof categoryInsightRecord>;
