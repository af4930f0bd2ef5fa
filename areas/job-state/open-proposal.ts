import type { Booking } from '@/services/bookings/booking.types';
import type { RescheduleRequest } from '@/services/bookings/job-day.service';
import { instantOf } from '@/utils/manila-clock';

const MOVABLE: readonly Booking['status'][] = [
  'matched',
  'payment_pending',
  'paid',
  'provider_en_route',
];

/** Whether a booking can still be moved to another time. */
export const canBeMoved = ({ status }: Pick<Booking, 'status'>): boolean =>
  MOVABLE.includes(status);

/** The new time that one side has proposed, as long as the other can still agree to it. */
export const openProposal = (
  booking: Pick<Booking, 'status'>,
  requests: readonly RescheduleRequest[],
  { by, nowMs }: { by: RescheduleRequest['requestedByRole']; nowMs: number },
): RescheduleRequest | undefined =>
  canBeMoved(booking)
    ? requests.find(
        ({ status, requestedByRole, proposedScheduledAt }) =>
          status === 'pending' &&
          requestedByRole === by &&
          (instantOf(proposedScheduledAt) ?? 0) > nowMs,
      )
    : undefined;
