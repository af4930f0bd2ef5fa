/** Where a booking that began as a job request stands. */
import { isCancelledStatus } from '@/services/bookings/booking-status';
import type { Booking } from '@/services/bookings/booking.types';

interface RequestLike {
  bookingType?: string | null;
  status?: string | null;
  requestStage?: string | null;
  openQuoteCount?: number | string | null;
}

/** Nobody nearby in a later round means that the search goes on. */
export const effectiveRequestStage = <Stage extends string | null | undefined>(
  stage: Stage,
  round?: number | string | null,
): Stage | 'reopened' => (stage === 'no_pros' && Number(round) > 1 ? 'reopened' : stage);

export const isOpenRequest = ({ bookingType, status }: RequestLike): boolean =>
  bookingType === 'quote_based' && (status === 'requested' || status === 'quoted');

/** It was cancelled before anybody had the job. */
export const hasEndedUnanswered = ({ bookingType, providerId, status }: Booking): boolean =>
  bookingType === 'quote_based' && !providerId && isCancelledStatus(status);

/** Whether quotes wait for the customer's decision. */
export const hasQuotesWaiting = (request: RequestLike): boolean =>
  isOpenRequest(request) &&
  (request.requestStage ? request.requestStage === 'quote_ready' : request.status === 'quoted');

/** The words of a request's tag, or null where the caller has its own. */
export function requestStageLabel(request: RequestLike): string | null {
  if (request.bookingType !== 'quote_based') return null;
  switch (request.requestStage) {
    case 'waiting':
      return 'Waiting for quotes';
    case 'no_pros':
      return 'None nearby yet';
    case 'reopened':
      return 'Looking again';
    case 'quote_ready':
      return Number(request.openQuoteCount) > 1
        ? `${Number(request.openQuoteCount)} quotes ready`
        : 'Quote ready';
    case 'payment_pending':
      return 'Payment pending';
    case 'closed':
      return request.status === 'cancelled_by_customer' ? 'Cancelled' : 'Closed';
    default:
      return null;
  }
}
