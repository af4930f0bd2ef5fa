/** Records of requests and quotes as the service sends them. Amounts are whole centavos, times are ISO texts. */
import type { BookingStatus } from '@/services/booking.types';
import type { AnswerValue } from '@/services/request-draft-fields';
import type { DeclineReason } from '@/utils/quote-wording';
import type { TimeWindow } from '@/utils/time-windows';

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

type QuoteState = 'submitted' | 'accepted' | 'declined' | 'withdrawn' | 'expired';
type QuoteItemType = 'labor' | 'materials' | 'equipment' | 'other';

export interface QuoteLineItem {
  /** Given by the service, never sent. */
  id?: string;
  description: string;
  quantity: number;
  unit?: string | null;
  unitPrice: number;
  /** Given by the service, never sent. */
  lineTotal?: number;
  itemType: QuoteItemType;
}

/** What the app sends of a line. */
export type NewQuoteLineItem = Omit<QuoteLineItem, 'id' | 'lineTotal'>;

/** The customer's latest counter-offer on a quote. */
interface CounterOffer {
  status: 'pending' | 'accepted' | 'declined';
  proposedAmount?: number | null;
  preferredDate?: string | null;
  preferredTimeWindow?: TimeWindow | null;
  note?: string | null;
}

/** The Service Provider as a quote or its confirmation shows them. */
interface QuoteProvider {
  id?: string;
  userId?: string;
  /** The business or display name. */
  name?: string | null;
  /** The person behind it. */
  personName?: string | null;
  photoUrl?: string | null;
  isNew?: boolean | null;
  ratingAverage?: number | null;
  ratingCount?: number | null;
  jobsCompleted?: number | null;
}

export interface Quote {
  id: string;
  bookingId: string;
  providerId: string;
  providerUserId?: string | null;
  conversationId?: string | null;
  status: QuoteState;
  /** After this time a submitted quote can't be chosen any more. */
  expiresAt?: string | null;
  quotedPrice: number;
  revisionCount?: number | null;
  /** Only of meaning when the quote was revised. */
  previousPrice?: number | null;
  clientRequestId?: string | null;
  description?: string | null;
  couldChangeIf?: string | null;
  notes?: string | null;
  estimatedDurationMinutes?: number | null;
  estimatedDays?: number | null;
  earliestDate?: string | null;
  earliestTimeWindow?: TimeWindow | null;
  respondedInMinutes?: number | null;
  distanceKm?: number | null;
  lineItems?: QuoteLineItem[] | null;
  portfolioPhotos?: string[] | null;
  budget?: { kind: 'no_budget' | 'within' | 'above'; aboveBy?: number | null } | null;
  latestCounterOffer?: CounterOffer | null;
  provider?: QuoteProvider | null;
}

export interface QuoteConfirmPreview {
  provider: QuoteProvider & { id: string };
  serviceName?: string | null;
  lineItems?: QuoteLineItem[] | null;
  estimatedDurationMinutes?: number | null;
  estimatedDays?: number | null;
  /** Its status is "passed" when the offered time has gone. */
  slot?: {
    date?: string | null;
    window?: TimeWindow | null;
    startsAt?: string | null;
    status?: string | null;
  } | null;
  address?: { line?: string | null; barangay?: string | null; city?: string | null } | null;
  description?: string | null;
  couldChangeIf?: string | null;
  totalAmount: number;
  quotedPrice: number;
  sukiDiscount?: number | null;
  serviceFee?: number | null;
  walletBalance?: number | null;
  /** The wallet pays the whole total. */
  walletCovers?: boolean | null;
  expiresAt?: string | null;
}

/** Checked field by field by whoever pays: only a complete answer counts as paid. */
export interface ChooseAndPayResult {
  /** The service had carried out the same choice before. */
  replayed: boolean;
  quoteId: string;
  providerId: string;
  totalAmount: number;
  bookingStatus: BookingStatus;
}

export interface DeclineQuoteResult {
  bookingStatus?: BookingStatus;
  reopened?: boolean;
  opsReview?: boolean;
}

export interface CounterOfferRequest {
  proposedAmount: number;
  preferredDate?: string;
  preferredTimeWindow?: TimeWindow;
  note?: string;
  clientRequestId: string;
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

export type QuoteDisplayStatus =
  | 'waiting'
  | 'accepted'
  | 'booked'
  | 'declined'
  | 'not_selected'
  | 'expired'
  | 'withdrawn'
  | 'request_closed';

/** The Service Provider's own quote on a request. */
type OwnQuote = Partial<Quote> &
  Pick<Quote, 'id' | 'status' | 'quotedPrice'> & { displayStatus?: QuoteDisplayStatus | null };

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

export interface MyQuoteItem {
  quoteId: string;
  bookingId: string;
  displayStatus: QuoteDisplayStatus;
  quotedPrice?: number | null;
  expiresAt?: string | null;
  serviceName?: string | null;
  city?: string | null;
  barangay?: string | null;
  earliestDate?: string | null;
  earliestTimeWindow?: TimeWindow | null;
  declineReason?: DeclineReason | null;
  latestCounterOffer?: CounterOffer | null;
  createdAt?: string | null;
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

export interface MyQuotesPage {
  quotes: MyQuoteItem[];
  total: number;
  page: number;
  pageSize: number;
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
