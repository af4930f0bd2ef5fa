/** What the page of a booking says about where it stands. All pure functions. */
import { statusBadgeLabel } from '@/areas/job-state/booking-status-labels';
import {
  autoConfirmLine,
  cancellationWords,
  EARLIER_PAYMENT_CHECK,
  hasTimePassed,
  payByLine,
  pendingPaymentState,
  providerIdentity,
  UNCERTAIN_PAYMENT_CHECK,
} from '@/areas/job-state/customer-booking-copy';
import { requestTone } from '@/areas/job-state/customer-requests-copy';
import { effectiveRequestStage, requestStageLabel } from '@/areas/job-state/request-stage';
import type { ObTagTone } from '@/components/ObStatusTag';
import type { Booking, DisputeCase } from '@/services/bookings/booking.types';
import type { Review } from '@/services/bookings/reviews.service';
import type { RequestStatus } from '@/services/requests/job-request.types';

type PaymentFacts = {
  /** Null where the service answered with another one. */
  booking: Booking | null;
  payBy: string | null;
  nowMs: number;
  /** The service refused to cancel, because a payment was tried. */
  paymentCheckNeeded: boolean;
};

/** What is known about the payment of a booking that waits for one. */
export function paymentStanding({ booking, payBy, nowMs, paymentCheckNeeded }: PaymentFacts) {
  const state =
    booking?.status === 'payment_pending'
      ? pendingPaymentState({
          booking,
          timePassed: hasTimePassed(payBy, nowMs),
          attemptRefused: false,
        })
      : null;
  const isAttempted = paymentCheckNeeded || state === 'attempted';
  const isUncertain = state === 'needs_check';
  return {
    isAttempted,
    isUncertain,
    timePassed: state === 'time_passed',
    needsHelp: isAttempted || isUncertain,
  };
}

type PaymentStanding = ReturnType<typeof paymentStanding>;

/** The Service Provider as one speaks of a person; null where only a business is known. */
export const firstNameOf = (booking: Booking): string | null =>
  providerIdentity(booking).personName?.split(/\s+/)[0] ?? null;

/** An open request is tagged by what is happening with it now. */
export function statusTag(
  booking: Booking,
  request: RequestStatus | undefined,
): { label: string; tone: ObTagTone } {
  const facts = request
    ? {
        bookingType: booking.bookingType,
        status: booking.status,
        requestStage: effectiveRequestStage(request.stage, request.round),
        openQuoteCount: request.openQuoteCount,
      }
    : null;
  return {
    label: (facts && requestStageLabel(facts)) ?? statusBadgeLabel(booking.status),
    tone: requestTone(facts ?? booking),
  };
}

type StatusFacts = {
  booking: Booking;
  payment: PaymentStanding;
  payBy: string | null;
  nowMs: number;
  /** The customer's own. */
  problemReport: DisputeCase | null | undefined;
  review: Review | null | undefined;
};

export function statusWords({
  booking,
  payment,
  payBy,
  nowMs,
  problemReport,
  review,
}: StatusFacts): { sentence: string; line: string | null } | null {
  const { status } = booking;
  const cancelled = cancellationWords(booking);
  if (cancelled) {
    const line = booking.cancellationNoCharge ? 'Nothing was charged.' : null;
    return { sentence: cancelled.sentence, line };
  }
  if (status === 'completed_by_provider') {
    return {
      sentence: `${firstNameOf(booking) ?? 'Your Service Provider'} marked the job done.`,
      line: autoConfirmLine(booking.autoConfirmAt, nowMs),
    };
  }
  if (payment.isAttempted) {
    return {
      sentence: 'This booking already has a payment attempt.',
      line: EARLIER_PAYMENT_CHECK,
    };
  }
  if (payment.timePassed)
    return { sentence: 'The job time has passed.', line: 'Nothing was charged.' };
  if (payment.isUncertain)
    return { sentence: 'The job time has passed.', line: UNCERTAIN_PAYMENT_CHECK };
  if (status === 'payment_pending')
    return { sentence: 'Pay to confirm your booking.', line: payByLine(payBy, nowMs) };
  if (status === 'disputed') {
    const what = problemReport ? 'You reported a problem.' : 'This job is paused.';
    return { sentence: `${what} Support is checking it.`, line: null };
  }
  if (status === 'resolved') {
    const sentence = problemReport
      ? 'Your problem report is closed.'
      : 'Support has checked this job.';
    return { sentence, line: null };
  }
  return review
    ? { sentence: 'You reviewed this job', line: `You rated it ${review.rating} out of 5.` }
    : null;
}
