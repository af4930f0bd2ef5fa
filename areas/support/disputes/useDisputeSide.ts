import { useQuery } from '@tanstack/react-query';

import type { DisputeRole } from '@/areas/support/disputes/dispute-words';
import { useIsCustomerToo } from '@/hooks/useIsCustomerToo';
import { sideOn } from '@/services/account/record-side';
import { bookingQuery } from '@/services/bookings/booking.cache';
import type { DisputeCase } from '@/services/bookings/booking.types';
import { useAuthStore } from '@/services/session/auth.store';

/**
 * On which side of a case somebody stands; null until that is known. The service lists the cases of both sides together, and
 * only the booking tells them apart. Whoever never booked needs no look at it.
 */
export function useDisputeSide(
  { bookingId }: DisputeCase,
  opened: DisputeRole,
): DisputeRole | null {
  const user = useAuthStore((state) => state.user);
  const isProvider = user?.role === 'provider';
  const { hasProfile, isCustomer, isReading } = useIsCustomerToo(isProvider);
  const mayBeEither = isProvider && !isReading && isCustomer !== false;
  const { data, isLoading } = useQuery({
    ...bookingQuery(bookingId),
    enabled: mayBeEither && bookingId !== '',
  });
  const own = sideOn(data?.id === bookingId ? data : null, user);
  if (own) return own;
  // A booking that can't be read, or names no customer, won't tell. The case can be answered all the same.
  const mayTellYet = isReading || isLoading;
  return isProvider && hasProfile !== false && isCustomer !== false && mayTellYet ? null : opened;
}
