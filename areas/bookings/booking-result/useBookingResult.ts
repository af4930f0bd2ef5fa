import { useQuery } from '@tanstack/react-query';

import { hasTimePassed, pendingPaymentState } from '@/areas/job-state/customer-booking-copy';
import { useBookingEvents } from '@/areas/job-state/useBookingEvents';
import { usePaymentDeadline } from '@/areas/job-state/usePaymentDeadline';
import { getBookingById } from '@/services/bookings/booking.service';

/** The booking as the service has it now, and where its payment stands. */
export function useBookingResult(bookingId: string) {
  const read = useQuery({
    queryKey: ['bookingDetail', bookingId],
    queryFn: async () => {
      const booking = await getBookingById(bookingId);
      // Without one the page would wait for ever.
      if (!booking?.id) throw new Error('The answer holds no booking.');
      return booking;
    },
    enabled: bookingId !== '',
    // Somebody who paid on a hosted page comes back to this one, and must not be asked to pay again.
    refetchOnWindowFocus: ({ state }) =>
      state.data?.status === 'payment_pending' ? 'always' : false,
  });
  const { data: booking, refetch } = read;
  const isUnpaid = booking?.status === 'payment_pending' && booking.id === bookingId;
  useBookingEvents(isUnpaid ? bookingId : '', () => void refetch());

  const { nowMs } = usePaymentDeadline({
    bookingId,
    booking,
    receivedAt: read.dataUpdatedAt,
    payBy: booking?.payBy,
    queryScope: 'bookingDetail',
  });
  const payment = isUnpaid
    ? pendingPaymentState({
        booking,
        timePassed: hasTimePassed(booking.payBy, nowMs),
        attemptRefused: false,
      })
    : null;
  return { booking, payment, error: read.error, refetch: () => void refetch() };
}
