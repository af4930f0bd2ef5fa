import type { Booking } from '@/services/bookings/booking.types';
import type { RescheduleRequest } from '@/services/bookings/job-day.service';
import { instantOf, MINUTE_MS } from '@/utils/manila-clock';

type Facts = {
  booking: Booking;
  requests: readonly RescheduleRequest[];
  nowMs: number;
  /** How long after the start time a Service Provider may still come. */
  noShowGraceMinutes: number;
};

const MOVABLE: readonly Booking['status'][] = [
  'matched',
  'payment_pending',
  'paid',
  'provider_en_route',
];

/** Whether a booking can still be moved to another time. */
export const canBeMoved = ({ status }: Booking): boolean => MOVABLE.includes(status);

/** What the customer can do about the job at this moment, beside its usual steps. */
export function jobDayOffers({ booking, requests, nowMs, noShowGraceMinutes }: Facts) {
  const { status, providerId } = booking;
  const isAwaited = Boolean(providerId) && (status === 'paid' || status === 'provider_en_route');
  const startsAt = instantOf(booking.scheduledAt);
  return {
    proposal: requests.find(
      (request) => request.status === 'pending' && request.requestedByRole === 'provider',
    ),
    canConfirmArrival: isAwaited && !booking.arrivalOverrideAt,
    canReportNoShow:
      isAwaited && startsAt !== null && nowMs >= startsAt + noShowGraceMinutes * MINUTE_MS,
    canStop: status === 'provider_arrived' || status === 'in_progress',
    canFindAnother: status === 'cancelled_by_provider',
  };
}
