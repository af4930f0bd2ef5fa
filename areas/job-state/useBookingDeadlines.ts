import { useEffect, useReducer } from 'react';

import type { Booking } from '@/services/bookings/booking.types';
import { instantOf } from '@/utils/manila-clock';
import { LONGEST_TIMER_MS } from '@/utils/time-limit';

type MaybeTime = string | null | undefined;
type ClockedBooking = Pick<Booking, 'serverTime' | 'disputeDeadlineAt'>;

/**
 * The time by the service's clock rather than the phone's, with the caller drawn anew when one of the booking's deadlines
 * passes. `receivedAt` is when the booking's answer came, by the phone's clock.
 */
export function useBookingDeadlines(
  booking: ClockedBooking | null | undefined,
  receivedAt: number,
  autoConfirmAt?: MaybeTime,
  payBy?: MaybeTime,
) {
  'use no memo'; // the compiler would take the time of one drawing for that of all
  const [, drawAgain] = useReducer((count: number) => count + 1, 0);
  const answeredAt = instantOf(booking?.serverTime);
  const skew = answeredAt !== null && receivedAt > 0 ? answeredAt - receivedAt : 0;
  const disputeBy = instantOf(booking?.disputeDeadlineAt);
  const deadlines = [disputeBy, instantOf(autoConfirmAt), instantOf(payBy)]
    .filter((time) => time !== null)
    .join();

  useEffect(() => {
    let ahead = deadlines ? deadlines.split(',').map(Number) : [];
    let timer: ReturnType<typeof setTimeout> | undefined;
    const check = () => {
      const now = Date.now() + skew;
      const left = ahead.filter((time) => time > now);
      if (left.length < ahead.length) drawAgain();
      ahead = left;
      if (left.length > 0)
        timer = setTimeout(check, Math.min(Math.min(...left) - now, LONGEST_TIMER_MS));
    };
    check();
    return () => clearTimeout(timer);
  }, [deadlines, skew]);

  const isPast = (now: number) => disputeBy !== null && now >= disputeBy;
  // eslint-disable-next-line react-hooks/purity -- whoever asks for the time wants that of the drawing
  const nowMs = Date.now() + skew;
  return {
    nowMs,
    isPastDeadline: isPast(nowMs),
    /** For the moment of a tap: whether it is too late to report a problem. */
    checkDeadline: (): boolean => {
      const passed = isPast(Date.now() + skew);
      if (passed) drawAgain();
      return passed;
    },
  };
}
