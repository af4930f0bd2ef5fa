/** Requests as the service sends them. Amounts are whole centavos, times are ISO texts. */
import type { BookingStatus } from '@/services/bookings/booking.types';
import type { DeclineReason } from '@/services/quotes/quote-wording';
import type { OwnQuote } from '@/services/quotes/quote.types';
import type { AnswerValue } from '@/services/requests/request-draft-fields';
import type { TimeWindow } from '@/services/requests/time-windows';

export type RequestStage =
  'waiting' | 'reopened' | 'no_pros' | 'quote_ready' | 'payment_pending' | 'booked' | 'closed';

export interface RequestStatus {
  stage: RequestStage;
  /** The invitation round, from 1. */
  round?: number | null;
  status?: BookingStatus | null;
  roundOpenedAt?: string | null;
  stillLooking?: boolean | null;
  stillLookingAfterMinutes?: number | null;
  notifiedProviderCount?: number | null;
  openQuoteCount?: number | null;
  maxOpenQuotes?: number | null;
  /** Set when the service's own people were asked to help. */
  opsReviewAt?: string | null;
  closesAt?: string | null;
  payBy?: string | null;
  cancellationReason?: string | null;
  serviceName?: string | null;
  preferredDate?: string | null;
  preferredWindow?: TimeWindow | null;
}

/** `contactNotice` is a sentence that is shown in place of the app's own. */
export interface SavedNotice {
  replayed?: boolean;
  contactNotice?: string | null;
}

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

export type RequestUrgency = 'same_day' | 'within_3_days' | 'within_a_week' | 'flexible';

/** A customer's open request as a Service Provider sees it. The last group comes with the detail only. */
export interface ProviderJobRequest {
  /** The booking's id. */
  id: string;
  serviceName?: string | null;
  categoryName?: string | null;
  description?: string | null;
  city?: string | null;
  barangay?: string | null;
  distanceKm?: number | null;
  budgetMin?: number | null;
  budgetMax?: number | null;
  budgetUnknown?: boolean | null;
  urgency?: RequestUrgency | null;
  preferredDate?: string | null;
  preferredWindow?: TimeWindow | null;
  createdAt?: string | null;
  /** Null until this Service Provider opened it. */
  viewedAt?: string | null;
  jobPhotos?: string[] | null;
  mediaCounts?: { photo?: number; video?: number; voice?: number } | null;
  /** Quotes that the customer declined earlier, the latest last. */
  customerDeclines?: { reason?: DeclineReason | null; amount?: number | null }[] | null;

  categoryId?: string | null;
  subcategoryId?: string | null;
  customerName?: string | null;
  intakeQuestions?:
    | { key: string; label?: string | null; unit?: string | null; value?: AnswerValue | null }[]
    | null;
  intakeAnswers?: Record<string, AnswerValue> | null;
  myQuote?: OwnQuote | null;
}

/** How the service shares out new requests, from this Service Provider's side. */
export interface DispatchFairness {
  fairnessStanding?: string | null;
  explanation?: string | null;
  activeBookingsCount?: number | null;
  recentJobs14dCount?: number | null;
  recentInvites24hCount?: number | null;
  foundingBoostActive?: boolean | null;
}

export interface ProviderRequestSummary {
  openCount: number;
  unseenCount: number;
  quotesWaitingCount: number;
  isAvailable: boolean;
  dispatchFairness?: DispatchFairness;
}

export interface InvitedProvider {
  providerId: string;
  providerUserId?: string | null;
  displayName?: string | null;
  avatarUrl?: string | null;
  /** Null for somebody new. */
  averageRating?: number | null;
  distanceKm?: number | null;
  state: 'quoted' | 'viewed' | 'not_viewed_yet' | 'not_available';
  conversationId?: string | null;
}

export interface ProviderLeadsPage {
  requests: ProviderJobRequest[];
  total: number;
  page: number;
  pageSize: number;
}
