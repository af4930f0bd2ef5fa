/** Quotes as the service sends and takes them. Amounts are whole centavos, times are ISO texts. */
import type { BookingStatus } from '@/services/bookings/booking.types';
import type { DeclineReason } from '@/services/quotes/quote-wording';
import type { TimeWindow } from '@/services/requests/time-windows';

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
export type OwnQuote = Partial<Quote> &
  Pick<Quote, 'id' | 'status' | 'quotedPrice'> & { displayStatus?: QuoteDisplayStatus | null };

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
