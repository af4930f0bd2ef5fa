import { openProposal } from '@/areas/job-state/open-proposal';
import type { Booking } from '@/services/bookings/booking.types';
import type { RescheduleRequest } from '@/services/bookings/job-day.service';
import { manilaDateKey, type TimeWindowTable, windowEnd } from '@/services/requests/time-windows';
import { instantOf, MINUTE_MS } from '@/utils/manila-clock';

type Facts = {
  booking: Booking;
  requests: readonly RescheduleRequest[];
  nowMs: number;
  windows: TimeWindowTable;
  /** How long after the agreed time a Service Provider may still come. */
  noShowGraceMinutes: number;
};

/** What the customer can do about the job at this moment, beside its usual steps. */
export function jobDayOffers({ booking, requests, nowMs, windows, noShowGraceMinutes }: Facts) {
  const { status, providerId, scheduledAt, scheduledWindow } = booking;
  const isOnTheWay = status === 'provider_en_route';
  const isAwaited = Boolean(providerId) && (status === 'paid' || isOnTheWay);
  const startsAt = instantOf(scheduledAt);
  const hasDayBegun = startsAt === null || manilaDateKey(nowMs) >= manilaDateKey(startsAt);
  const expectedBy = windowEnd(scheduledAt, scheduledWindow, windows) ?? startsAt;
  return {
    proposal: openProposal(booking, requests, { by: 'provider', nowMs }),
    canConfirmArrival: isAwaited && !booking.arrivalOverrideAt && (isOnTheWay || hasDayBegun),
    canReportNoShow:
      isAwaited && expectedBy !== null && nowMs >= expectedBy + noShowGraceMinutes * MINUTE_MS,
    canStop: status === 'provider_arrived' || status === 'in_progress',
    canFindAnother: status === 'cancelled_by_provider',
  };
}
