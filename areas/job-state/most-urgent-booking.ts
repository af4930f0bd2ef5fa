import { hasQuotesWaiting } from '@/areas/job-state/request-stage';
import type { Booking } from '@/services/bookings/booking.types';

/** What needs the customer soonest comes first; everything else follows. */
const URGENCY = [
  'provider_arrived',
  'provider_en_route',
  'in_progress',
  'completed_by_provider',
  'quotes_waiting',
  'payment_pending',
];

function urgencyOf(booking: Booking): number {
  const rank = URGENCY.indexOf(hasQuotesWaiting(booking) ? 'quotes_waiting' : booking.status);
  return rank === -1 ? URGENCY.length : rank;
}

function startOf({ scheduledAt }: Booking): number {
  const time = scheduledAt ? Date.parse(scheduledAt) : NaN;
  return Number.isNaN(time) ? Infinity : time;
}

/** The one request or booking that Home shows: the most urgent, of equal ones the earliest, then the first. */
export function mostUrgentBooking(bookings: readonly Booking[]): Booking | undefined {
  let best: Booking | undefined;
  for (const booking of bookings) {
    if (!best) {
      best = booking;
      continue;
    }
    const rank = urgencyOf(booking) - urgencyOf(best);
    if (rank < 0 || (rank === 0 && startOf(booking) < startOf(best))) best = booking;
  }
  return best;
}
