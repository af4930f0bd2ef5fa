import { useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';

import { bookingChanged } from '@/services/bookings/booking.cache';
import { cancelLeftTwins } from '@/services/bookings/fixed-price-booking.service';

/** Keeps Home from saying "Pay now" for the unpaid twin of a booking that was paid just before the app was closed. */
export function useTwinsCancelled(): void {
  const queryClient = useQueryClient();
  useEffect(() => {
    // What fails now is tried again the next time that the app starts.
    cancelLeftTwins((id) => void bookingChanged(queryClient, id)).catch(() => {});
  }, [queryClient]);
}
