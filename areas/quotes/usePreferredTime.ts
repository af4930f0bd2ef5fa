import { useQuery } from '@tanstack/react-query';

import { bookingQuery } from '@/services/bookings/booking.cache';
import { preferredTimeOf, type PreferredTime } from '@/services/requests/time-windows';

/** When the customer wants the job done. That never changes, so it is read once. */
export function usePreferredTime(bookingId: string | null | undefined): PreferredTime | null {
  const { data } = useQuery({
    ...bookingQuery(bookingId ?? ''),
    enabled: Boolean(bookingId),
    select: preferredTimeOf,
    staleTime: Infinity,
  });
  return data ?? null;
}
