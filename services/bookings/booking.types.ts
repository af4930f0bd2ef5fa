/** Records of bookings, extra work and disputes as the service sends them. Centavos and ISO times. */
import type { NewQuoteLineItem, QuoteLineItem } from '@/services/quotes/quote.types';
import type { RequestStage, RequestUrgency } from '@/services/requests/job-request.types';
import type { AnswerValue } from '@/services/requests/request-draft-fields';
import type { TimeWindow } from '@/services/requests/time-windows';

/** In the order of a booking's life, the ends beside it last. */
export type BookingStatus =
  | 'requested'
  | 'quoted'
  | 'pending'
  | 'matched'
  | 'payment_pending'
  | 'paid'
  | 'provider_en_route'
  | 'provider_arrived'
  | 'in_progress'
  | 'completed_by_provider'
  | 'confirmed'
  | 'payout_ready'
  | 'paid_out'
  | 'disputed'
  | 'resolved'
  | 'cancelled_by_customer'
  | 'cancelled_by_provider'
  | 'cancelled_by_admin';

type BookingPaymentMethod = 'wallet' | 'gcash' | 'maya' | 'card' | 'qrph' | 'cash';

/** One booking, which is a customer's job request while nobody has it. Customers, Service Providers and staff read it. */
export interface Booking {
  id: string;
  status: BookingStatus;
  bookingType: 'fixed_price' | 'quote_based';
  requestStage?: RequestStage | null;
  openQuoteCount?: number | null;

  customerId?: string | null;
  customerName?: string | null;
  providerId?: string | null;
  providerUserId?: string | null;
  providerName?: string | null;
  /** The business name. */
  providerDisplayName?: string | null;
  providerPersonName?: string | null;
  providerAvatarUrl?: string | null;
  /** The team member who does the job; null when the Service Provider does it. */
  performerStaffId?: string | null;

  categoryId?: string | null;
  categoryName?: string | null;
  subcategoryId?: string | null;
  serviceName?: string | null;
  description?: string | null;
  intakeAnswers?: Record<string, AnswerValue> | null;

  address?: string | null;
  barangay?: string | null;
  city?: string | null;
  province?: string | null;
  latitude?: number | null;
  longitude?: number | null;
  distanceKm?: number | null;

  scheduledAt?: string | null;
  scheduledWindow?: TimeWindow | null;
  preferredDate?: string | null;
  preferredWindow?: TimeWindow | null;
  urgency?: RequestUrgency | null;
  createdAt?: string | null;
  providerConfirmedAt?: string | null;
  /** When the customer confirmed that the Service Provider is there. */
  arrivalOverrideAt?: string | null;
  completedAt?: string | null;
  confirmedAt?: string | null;
  /** When a finished job confirms itself. */
  autoConfirmAt?: string | null;
  /** The last moment to report a problem. */
  disputeDeadlineAt?: string | null;
  payBy?: string | null;
  /** The service's clock when it answered. */
  serverTime?: string | null;

  servicePrice?: number | null;
  sukiDiscount?: number | null;
  serviceFee?: number | null;
  surgeAmount?: number | null;
  surgeMultiplier?: number | null;
  totalAmount?: number | null;
  budgetMin?: number | null;
  budgetMax?: number | null;
  budgetUnknown?: boolean | null;

  paymentMethod?: BookingPaymentMethod | null;
  paymentIntentId?: string | null;
  escrowStatus?: 'pending' | 'held' | 'released' | 'partially_refunded' | 'refunded' | null;
  /** Present when a wallet payment must name the terms that it accepts. */
  walletPayableRevision?: string | null;
  overduePaymentEvidence?: 'attempted' | 'no_attempt' | 'uncertain' | null;

  cancellationReason?: string | null;
  cancellationNoCharge?: boolean | null;

  jobPhotos?: string[] | null;
  providerBeforePhotos?: string[] | null;
  providerAfterPhotos?: string[] | null;

  /** Of a request just sent: a sentence that is shown in place of the app's own. */
  contactNotice?: string | null;
}

interface JobPlace {
  address: string;
  barangay: string;
  city: string;
  province: string;
  latitude: number;
  longitude: number;
}

export interface NewJobRequest extends JobPlace {
  categoryId: string;
  subcategoryId?: string;
  description: string;
  preferredWindow: TimeWindow;
  /** Not sent with "asap". */
  preferredDate?: string;
  budgetMin?: number;
  budgetMax?: number;
  /** Sent only when the customer is unsure, and then without amounts. */
  budgetUnknown?: true;
  intakeAnswers?: Record<string, AnswerValue>;
  mediaIds?: string[];
  /** One for each draft: the service recognises a resend by it. */
  clientRequestId: string;
  fromBookingId?: string;
}

export interface NewBooking extends JobPlace {
  categoryId: string;
  subcategoryId: string;
  bookingType: 'fixed_price';
  description: string;
  scheduledAt: string;
  addons?: { addonId: string; quantity: 1 }[];
  /** Of an hourly service. */
  estimatedHours?: number;
}

/** A question that the customer answers about a service. */
export interface IntakeField {
  id: string;
  fieldKey: string;
  label: string;
  helpText?: string | null;
  fieldType: 'number' | 'text' | 'choice' | 'boolean';
  options?: string[] | null;
  unit?: string | null;
  placeholder?: string | null;
  isRequired?: boolean | null;
}

/** Extra work that a Service Provider adds to a booking. */
export interface ChangeOrder {
  id: string;
  bookingId: string;
  status: 'pending' | 'approved' | 'paid' | 'declined' | 'expired';
  description?: string | null;
  lineItems?: QuoteLineItem[] | null;
  photos?: string[] | null;
  additionalAmount?: number | null;
  additionalServiceFee?: number | null;
  additionalTotal?: number | null;
  walletBalance?: number | null;
  walletCovers?: boolean | null;
  paymentRequired?: boolean | null;
  paymentStatus?: string | null;
  /** Set when the customer chose to pay later. */
  paymentDeferredAt?: string | null;
  financialTermsReviewRequired?: boolean | null;
  createdAt?: string | null;
}

export interface ChangeOrderLimits {
  minAmountCentavos?: number | null;
  maxAmountCentavos?: number | null;
}

/** Either lines or one amount. */
export interface NewChangeOrder {
  description: string;
  lineItems?: NewQuoteLineItem[];
  additionalAmount?: number;
  photos?: string[];
}

type DisputeType =
  'no_show' | 'incomplete' | 'substandard' | 'damage' | 'theft' | 'overcharge' | 'other';

export interface DisputeCase {
  id: string;
  bookingId: string;
  type: DisputeType;
  status: 'open' | 'under_review' | 'escalated' | 'resolved';
  createdAt?: string | null;
  customerName?: string | null;
  providerName?: string | null;
  description?: string | null;
  evidence?: { id: string; evidenceType?: string | null; fileUrl?: string | null }[] | null;
  providerResponse?: string | null;
  providerRespondedAt?: string | null;
  refundAmount?: number | null;
  resolutionType?: string | null;
  decisionNotes?: string | null;
  providerDisputeFee?: { assessedCentavos?: number | null } | null;
}

export interface NewDispute {
  bookingId: string;
  type: DisputeType;
  description: string;
  evidenceUrls?: { url: string; type: string }[];
}

/** The numbers are the service's own; whoever pages checks them. */
export interface DisputePage {
  disputes: DisputeCase[];
  page: number;
  total: number;
  totalPages: number;
}
