import { isBeforeArrival } from '@/services/bookings/booking-status';
import type { Booking } from '@/services/bookings/booking.types';
import type { RescheduleRequest } from '@/services/bookings/job-day.service';
import { instantOf } from '@/utils/manila-clock';

/** The new time that one side has proposed, as long as the other can still agree to it. */
export const openProposal = (
  booking: Pick<Booking, 'status'>,
  requests: readonly RescheduleRequest[],
  { by, nowMs }: { by: RescheduleRequest['requestedByRole']; nowMs: number },
): RescheduleRequest | undefined =>
  isBeforeArrival(booking.status)
    ? requests.find(
        ({ status, requestedByRole, proposedScheduledAt }) =>
          status === 'pending' &&
          requestedByRole === by &&
          (instantOf(proposedScheduledAt) ?? 0) > nowMs,
      )
    : undefined;
