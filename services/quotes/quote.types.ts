/** Quotes as the service sends and takes them. Amounts are whole centavos, times are ISO texts. */
import type { BookingStatus } from '@/services/bookings/booking.types';
import type { DeclineReason } from '@/services/quotes/quote-wording';
import { timeWindow } from '@/services/requests/request-record-fields';
import type { TimeWindow } from '@/services/requests/time-windows';
import {
  flag,
  givenNumber,
  givenText,
  givenWord,
  id,
  lazy,
  list,
  maybe,
  number,
  record,
  text,
  texts,
  word,
  type NewWord,
  type RecordOf,
} from '@/utils/record-fields';

export const QUOTE_STATES = ['submitted', 'accepted', 'declined', 'withdrawn', 'expired'] as const;
type QuoteState = (typeof QUOTE_STATES)[number] | NewWord;
type QuoteItemType = 'labor' | 'materials' | 'equipment' | 'other' | NewWord;

export const quoteLineItemRecord = lazy(() =>
  record({
    /** Given by the service, never sent. */
    id: text(),
    description: givenText(),
    quantity: givenNumber().catch(1),
    unit: text(),
    unitPrice: givenNumber(),
    /** Given by the service, never sent. */
    lineTotal: number(),
    itemType: givenWord<QuoteItemType>(),
  }),
);
export type QuoteLineItem = RecordOf<typeof quoteLineItemRecord>;

/** What the app sends of a line. */
export type NewQuoteLineItem = Omit<QuoteLineItem, 'id' | 'lineTotal' | 'itemType'> &
  Partial<Pick<QuoteLineItem, 'itemType'>>;

/** A line of a quote as it is read: each shows what it has. */
const readLineRecord = lazy(() =>
  quoteLineItemRecord().extend({ quantity: number(), unitPrice: number() }),
);
export type ReadQuoteLine = RecordOf<typeof readLineRecord>;

const counterOfferRecord = lazy(() =>
  record({
    status: givenWord<'pending' | 'accepted' | 'declined'>(),
    proposedAmount: number(),
    preferredDate: text(),
    preferredTimeWindow: timeWindow(),
    note: text(),
  }),
);
/** The customer's latest counter-offer on a quote. */
export type CounterOffer = RecordOf<typeof counterOfferRecord>;

const quoteProviderRecord = lazy(() =>
  record({
    id: text(),
    userId: text(),
    /** The business or display name. */
    name: text(),
    /** The person behind it. */
    personName: text(),
    photoUrl: text(),
    isNew: flag(),
    ratingAverage: number(),
    ratingCount: number(),
    jobsCompleted: number(),
  }),
);
/** The Service Provider as a quote or its confirmation shows them. */
export type QuoteProvider = RecordOf<typeof quoteProviderRecord>;

/** What a quote may say, whoever reads it. */
const terms = lazy(() => ({
  providerUserId: text(),
  /** None until a chat about the quote exists. */
  conversationId: text(),
  /** After this time a submitted quote can't be chosen any more. */
  expiresAt: text(),
  revisionCount: number(),
  /** Only of meaning when the quote was revised. */
  previousPrice: number(),
  clientRequestId: text(),
  description: text(),
  couldChangeIf: text(),
  notes: text(),
  estimatedDurationMinutes: number(),
  estimatedDays: number(),
  earliestDate: text(),
  earliestTimeWindow: timeWindow(),
  respondedInMinutes: number(),
  distanceKm: number(),
  lineItems: list(readLineRecord()),
  portfolioPhotos: texts(),
  budget: maybe(record({ kind: givenWord<'no_budget' | 'within' | 'above'>(), aboveBy: number() })),
  latestCounterOffer: maybe(counterOfferRecord()),
  provider: maybe(quoteProviderRecord()),
}));

/** Without a price that can be read there is nothing to choose. */
export const quoteRecord = lazy(() =>
  record({
    id: id(),
    bookingId: givenText(),
    providerId: givenText(),
    status: givenWord<QuoteState>(),
    quotedPrice: givenNumber(),
    ...terms(),
  }),
);
export type Quote = RecordOf<typeof quoteRecord>;

export const quoteConfirmPreviewRecord = lazy(() =>
  record({
    /** Without their id nobody could tell afterwards whether the payment went to them. */
    provider: quoteProviderRecord().extend({ id: id() }),
    serviceName: text(),
    lineItems: list(readLineRecord()),
    estimatedDurationMinutes: number(),
    estimatedDays: number(),
    /** Its status is "passed" when the offered time has gone. */
    slot: maybe(record({ date: text(), window: timeWindow(), startsAt: text(), status: text() })),
    address: maybe(record({ line: text(), barangay: text(), city: text() })),
    description: text(),
    couldChangeIf: text(),
    totalAmount: givenNumber(),
    quotedPrice: givenNumber(),
    sukiDiscount: number(),
    serviceFee: number(),
    walletBalance: number(),
    /** The wallet pays the whole total. */
    walletCovers: flag(),
    expiresAt: text(),
  }),
);
export type QuoteConfirmPreview = RecordOf<typeof quoteConfirmPreviewRecord>;

export const chooseAndPayRecord = lazy(() =>
  record({
    /** The service had carried out the same choice before. */
    replayed: flag(),
    quoteId: text(),
    providerId: text(),
    totalAmount: number(),
    bookingStatus: word<BookingStatus>(),
  }),
);
/** Checked field by field by whoever pays: only a complete answer counts as paid. */
export type ChooseAndPayResult = RecordOf<typeof chooseAndPayRecord>;

export const declineQuoteRecord = lazy(() =>
  record({
    bookingStatus: word<BookingStatus>(),
    /** The request is open to quotes again. */
    reopened: flag(),
    /** The service's own people look for more Service Providers. */
    opsReview: flag(),
  }),
);
export type DeclineQuoteResult = RecordOf<typeof declineQuoteRecord>;

export type QuoteDisplayStatus =
  | 'waiting'
  | 'accepted'
  | 'booked'
  | 'declined'
  | 'not_selected'
  | 'expired'
  | 'withdrawn'
  | 'request_closed'
  | NewWord;

export const ownQuoteRecord = lazy(() =>
  record({
    id: id(),
    status: givenWord<QuoteState>(),
    displayStatus: word<QuoteDisplayStatus>(),
    bookingId: text(),
    providerId: text(),
    /** Missing only when it can't be read: the quote was sent all the same. */
    quotedPrice: number(),
    ...terms(),
  }),
);
/** The Service Provider's own quote on a request. */
export type OwnQuote = RecordOf<typeof ownQuoteRecord>;

export const quoteStatusRecord = lazy(() =>
  record({ quoteId: id(), displayStatus: givenWord<QuoteDisplayStatus>() }),
);

export const myQuoteRecord = lazy(() =>
  record({
    quoteId: id(),
    bookingId: givenText(),
    displayStatus: givenWord<QuoteDisplayStatus>(),
    quotedPrice: number(),
    expiresAt: text(),
    serviceName: text(),
    city: text(),
    barangay: text(),
    earliestDate: text(),
    earliestTimeWindow: timeWindow(),
    declineReason: word<DeclineReason>(),
    latestCounterOffer: maybe(counterOfferRecord()),
    createdAt: text(),
  }),
);
/** One line of the Service Provider's own quotes. */
export type MyQuoteItem = RecordOf<typeof myQuoteRecord>;

export interface MyQuotesPage {
  quotes: MyQuoteItem[];
  total: number;
  page: number;
  pageSize: number;
}

export interface CounterOfferRequest {
  proposedAmount: number;
  preferredDate?: string;
  preferredTimeWindow?: TimeWindow;
  note?: string;
  clientRequestId: string;
}

export interface QuoteSubmission {
  quotedPrice: number;
  description: string;
  couldChangeIf?: string;
  earliestDate: string;
  earliestTimeWindow: TimeWindow;
  clientRequestId: string;
  /** The customer's budget is the price. */
  acceptBudget?: true;
  lineItems?: NewQuoteLineItem[];
  estimatedDays?: number;
  estimatedDurationMinutes?: number;
}

/** Either lines or one price, never both. */
export interface QuoteRevision {
  lineItems?: NewQuoteLineItem[];
  quotedPrice?: number;
  description?: string;
  earliestDate?: string;
  earliestTimeWindow?: TimeWindow;
  notes?: string;
  /** The empty text clears it. */
  couldChangeIf?: string;
}

export interface CounterOfferAnswer {
  action: 'accept' | 'decline' | 'counter';
  quotedPrice?: number;
  lineItems?: NewQuoteLineItem[];
  description?: string;
  note?: string;
  couldChangeIf?: string;
  earliestDate?: string;
  earliestTimeWindow?: TimeWindow;
}
