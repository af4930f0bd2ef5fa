/** Requests as the service sends them. Amounts are whole centavos, times are ISO texts. */
import { z } from 'zod';

import type { BookingStatus } from '@/services/bookings/booking.types';
import type { DeclineReason } from '@/services/quotes/quote-wording';
import { ownQuoteRecord } from '@/services/quotes/quote.types';
import type { AnswerValue } from '@/services/requests/request-draft-fields';
import { intakeAnswers, timeWindow } from '@/services/requests/request-record-fields';
import type { TimeWindow } from '@/services/requests/time-windows';
import {
  flag,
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

export type RequestStage =
  | 'waiting'
  | 'reopened'
  | 'no_pros'
  | 'quote_ready'
  | 'payment_pending'
  | 'booked'
  | 'closed'
  | NewWord;

export const requestStatusRecord = lazy(() =>
  record({
    stage: givenWord<RequestStage>(),
    /** The invitation round, from 1. */
    round: number(),
    status: word<BookingStatus>(),
    roundOpenedAt: text(),
    stillLooking: flag(),
    stillLookingAfterMinutes: number(),
    notifiedProviderCount: number(),
    openQuoteCount: number(),
    maxOpenQuotes: number(),
    /** Set when the service's own people were asked to help. */
    opsReviewAt: text(),
    closesAt: text(),
    payBy: text(),
    cancellationReason: text(),
    serviceName: text(),
    preferredDate: text(),
    preferredWindow: timeWindow(),
  }),
);
export type RequestStatus = RecordOf<typeof requestStatusRecord>;

export const savedNoticeRecord = lazy(() =>
  record({
    replayed: flag(),
    /** A sentence that is shown in place of the app's own. */
    contactNotice: text(),
  }),
);
export type SavedNotice = RecordOf<typeof savedNoticeRecord>;

/** What a new request starts from when an open one is changed. */
export interface ChangeRequestResult {
  replayed: boolean;
  budgetMin?: number | null;
  budgetMax?: number | null;
  budgetUnknown?: boolean | null;
  intakeAnswers?: Record<string, AnswerValue> | null;
  preferredDate?: string | null;
  preferredWindow?: TimeWindow | null;
  urgency?: RequestUrgency | null;
}

export type RequestUrgency = 'same_day' | 'within_3_days' | 'within_a_week' | 'flexible' | NewWord;

const answeredQuestion = lazy(() =>
  record({
    key: id(),
    label: text(),
    unit: text(),
    value: z.union([z.string(), z.number(), z.boolean()]).nullish().catch(null),
  }),
);

/** A customer's open request as a Service Provider sees it. The last group comes with the detail only. */
export const providerJobRequestRecord = lazy(() =>
  record({
    /** The booking's id. */
    id: id(),
    categoryId: text(),
    serviceName: text(),
    categoryName: text(),
    description: text(),
    city: text(),
    barangay: text(),
    distanceKm: number(),
    budgetMin: number(),
    budgetMax: number(),
    budgetUnknown: flag(),
    urgency: word<RequestUrgency>(),
    preferredDate: text(),
    preferredWindow: timeWindow(),
    createdAt: text(),
    /** Null until this Service Provider opened it. */
    viewedAt: text(),
    jobPhotos: texts(),
    mediaCounts: maybe(record({ photo: number(), video: number(), voice: number() })),
    /** Quotes that the customer declined earlier, the latest last. */
    customerDeclines: list(record({ reason: word<DeclineReason>(), amount: number() })),

    subcategoryId: text(),
    customerName: text(),
    intakeQuestions: list(answeredQuestion()),
    intakeAnswers: intakeAnswers(),
    myQuote: maybe(ownQuoteRecord()),
  }),
);
export type ProviderJobRequest = RecordOf<typeof providerJobRequestRecord>;

export const dispatchFairnessRecord = lazy(() =>
  record({
    fairnessStanding: text(),
    explanation: text(),
    activeBookingsCount: number(),
    recentJobs14dCount: number(),
    recentInvites24hCount: number(),
    foundingBoostActive: flag(),
  }),
);
/** How the service shares out new requests, from this Service Provider's side. */
export type DispatchFairness = RecordOf<typeof dispatchFairnessRecord>;

export interface ProviderRequestSummary {
  openCount: number;
  unseenCount: number;
  quotesWaitingCount: number;
  isAvailable: boolean;
  dispatchFairness?: DispatchFairness;
}

export const invitedProviderRecord = lazy(() =>
  record({
    providerId: id(),
    providerUserId: text(),
    displayName: text(),
    avatarUrl: text(),
    /** Null for somebody new. */
    averageRating: number(),
    distanceKm: number(),
    state: givenWord<'quoted' | 'viewed' | 'not_viewed_yet' | 'not_available'>(),
    conversationId: text(),
  }),
);
export type InvitedProvider = RecordOf<typeof invitedProviderRecord>;

export interface ProviderLeadsPage {
  requests: ProviderJobRequest[];
  total: number;
  page: number;
  pageSize: number;
}
