import { hasQuotesWaiting } from '@/areas/job-state/request-stage';
import type { Booking } from '@/services/bookings/booking.types';
import { instantOf } from '@/utils/manila-clock';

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

const startOf = ({ scheduledAt }: Booking): number => instantOf(scheduledAt) ?? Number.MAX_VALUE;

/** The one request or booking that Home shows: the most urgent, of equal ones the earliest, then the first. */
export const mostUrgentBooking = (bookings: readonly Booking[]): Booking | undefined =>
  [...bookings].sort((a, b) => urgencyOf(a) - urgencyOf(b) || startOf(a) - startOf(b))[0];
