import type { Booking, BookingStatus } from '@/services/bookings/booking.types';

const holds =
  (...statuses: BookingStatus[]) =>
  (status: string | null | undefined): boolean =>
    statuses.some((one) => one === status);

export const isPaidOrLater = holds(
  'paid',
  'provider_en_route',
  'provider_arrived',
  'in_progress',
  'completed_by_provider',
  'confirmed',
  'payout_ready',
  'paid_out',
  'disputed',
  'resolved',
);

export const isCancelledStatus = holds(
  'cancelled_by_customer',
  'cancelled_by_provider',
  'cancelled_by_admin',
);

/** The Service Provider can give the job to somebody of the team, or take it back: until that person has arrived. */
export const canChangePerformer = holds('matched', 'payment_pending', 'paid', 'provider_en_route');

/** The customer accepted the job as done: it can be reviewed. */
export const canReviewStatus = holds('confirmed', 'payout_ready', 'paid_out');

/** The Service Provider has done the work, and nobody has disputed it. */
export const isWorkDoneStatus = holds(
  'completed_by_provider',
  'confirmed',
  'payout_ready',
  'paid_out',
);

/** Extra work that isn't approved and paid by then never will be. */
export const isJobOver = (status: string | null | undefined): boolean =>
  isWorkDoneStatus(status) ||
  isCancelledStatus(status) ||
  status === 'disputed' ||
  status === 'resolved';

/** Nothing is left to do; a job that ended in a dispute can't be reviewed. */
export const isFinishedStatus = holds('confirmed', 'payout_ready', 'paid_out', 'resolved');

/**
 * What a customer can do about a booking that waits for payment. "attempted": somebody has to look at an earlier payment;
 * "time_passed": it was not paid in time; "needs_check": it may have been.
 */
export type PendingPaymentState = 'attempted' | 'time_passed' | 'needs_check' | 'pay';

type PaymentFacts = {
  booking: Pick<
    Booking,
    'status' | 'overduePaymentEvidence' | 'paymentMethod' | 'paymentIntentId'
  > | null;
  timePassed: boolean;
  /** The service refused to cancel the booking because a payment was tried. */
  attemptRefused: boolean;
};

export function pendingPaymentState({
  booking,
  timePassed,
  attemptRefused,
}: PaymentFacts): PendingPaymentState {
  const pending = booking?.status === 'payment_pending' ? booking : null;
  const evidence = pending?.overduePaymentEvidence;
  if (
    attemptRefused ||
    evidence === 'attempted' ||
    pending?.paymentMethod ||
    pending?.paymentIntentId
  )
    return 'attempted';
  if (evidence === 'no_attempt') return 'time_passed';
  return evidence === 'uncertain' || timePassed ? 'needs_check' : 'pay';
}

/** The booking itself tells that a payment was tried, and will tell when that is over. */
export const showsPaymentAttempt = (booking: Booking): boolean =>
  pendingPaymentState({ booking, timePassed: false, attemptRefused: false }) === 'attempted';
