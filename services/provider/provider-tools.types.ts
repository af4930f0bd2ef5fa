/** What a Service Provider keeps to work faster. Amounts are whole centavos. */
import { quoteLineItemRecord, type NewQuoteLineItem } from '@/services/quotes/quote.types';
import {
  givenText,
  givenWord,
  id,
  lazy,
  list,
  number,
  record,
  text,
  type RecordOf,
} from '@/utils/record-fields';

export const providerClientRecord = lazy(() =>
  record({
    customerId: id(),
    customerName: givenText(),
    jobCount: number(),
    completedCount: number(),
    /** Before commission. */
    totalJobValue: number(),
    lastJobAt: text(),
  }),
);
/** Somebody whom a Service Provider works for. */
export type ProviderClient = RecordOf<typeof providerClientRecord>;

export const clientNoteRecord = lazy(() => record({ id: id(), body: givenText() }));
export type ClientNote = RecordOf<typeof clientNoteRecord>;

export const followUpReminderRecord = lazy(() =>
  record({
    id: id(),
    title: givenText(),
    /** A day, "2027-01-15". */
    dueDate: givenText(),
    status: givenWord<'pending' | 'done'>(),
    /** None for a reminder that is about no client. */
    customerName: text(),
  }),
);
export type FollowUpReminder = RecordOf<typeof followUpReminderRecord>;

export interface NewReminder {
  title: string;
  dueDate: string;
  customerId?: string;
}

const clientJobRecord = lazy(() =>
  record({
    id: id(),
    status: givenText(),
    servicePrice: number(),
    categoryName: text(),
    createdAt: text(),
  }),
);
export type ClientJob = RecordOf<typeof clientJobRecord>;

export const clientDetailRecord = lazy(() =>
  record({
    customerName: givenText(),
    bookings: list(clientJobRecord()),
    notes: list(clientNoteRecord()),
    /** Those that are done as well. */
    reminders: list(followUpReminderRecord()),
  }),
);
/** What a Service Provider knows of one client. */
export type ClientDetail = RecordOf<typeof clientDetailRecord>;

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
