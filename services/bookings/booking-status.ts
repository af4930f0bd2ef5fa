import type { Booking, BookingStatus } from '@/services/bookings/booking.types';
import { type CodeTable, entryOf } from '@/utils/code-words';

/** How far a booking is, where its exact status doesn't matter. */
type Phase =
  | 'asked'
  /** A Service Provider has the job, and it isn't paid. */
  | 'taken'
  /** It is paid: the Service Provider is going to come, or on the way. */
  | 'coming'
  | 'there'
  /** The customer hasn't said yet that it is. */
  | 'done'
  /** The customer accepted the job as done. */
  | 'accepted'
  | 'disputed'
  | 'resolved'
  | 'cancelled';

const PHASES: CodeTable<BookingStatus, Phase | null> = {
  requested: 'asked',
  quoted: 'asked',
  pending: null,
  matched: 'taken',
  payment_pending: 'taken',
  paid: 'coming',
  provider_en_route: 'coming',
  provider_arrived: 'there',
  in_progress: 'there',
  completed_by_provider: 'done',
  confirmed: 'accepted',
  payout_ready: 'accepted',
  paid_out: 'accepted',
  disputed: 'disputed',
  resolved: 'resolved',
  cancelled_by_customer: 'cancelled',
  cancelled_by_provider: 'cancelled',
  cancelled_by_admin: 'cancelled',
};

/** A status that the service has added since is in none. */
export const inPhase =
  (...phases: Phase[]) =>
  (status: string | null | undefined): boolean =>
    phases.some((phase) => phase === entryOf(PHASES, status));

export const isPaidOrLater = inPhase('coming', 'there', 'done', 'accepted', 'disputed', 'resolved');

export const isCancelledStatus = inPhase('cancelled');

/** The Service Provider found nobody: the service calls that a cancellation by the customer too. */
export const isNoShowOfCustomer = (reason: string | null | undefined): boolean =>
  /^Customer no-show\b/.test(reason?.trim() ?? '');

/** Somebody has the job, and isn't there yet: it can be moved to another time, or given to another person of the team. */
export const isBeforeArrival = inPhase('taken', 'coming');

/** It can be reviewed. */
export const canReviewStatus = inPhase('accepted');

/** The Service Provider has done the work, and nobody has disputed it. */
export const isWorkDoneStatus = inPhase('done', 'accepted');

/** Extra work that isn't approved and paid by then never will be. */
export const isJobOver = inPhase('done', 'accepted', 'disputed', 'resolved', 'cancelled');

/** Nothing is left to do; a job that ended in a dispute can't be reviewed. */
export const isFinishedStatus = inPhase('accepted', 'resolved');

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
