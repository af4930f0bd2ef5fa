import { useQuery } from '@tanstack/react-query';

import type { DisputeRole } from '@/areas/support/disputes/dispute-words';
import { useAppProfiles } from '@/services/account/account-profiles.service';
import { sideOn } from '@/services/account/record-side';
import { bookingQuery } from '@/services/bookings/booking.cache';
import type { DisputeCase } from '@/services/bookings/booking.types';
import { useAuthStore } from '@/services/session/auth.store';

/**
 * On which side of a listed case somebody stands. The service lists those of both sides together, and only the booking
 * tells them apart; whoever has one profile needs no look at it.
 */
export function useDisputeSide({ bookingId }: DisputeCase, listed: DisputeRole): DisputeRole {
  const user = useAuthStore((state) => state.user);
  const hasTwoProfiles = useAppProfiles().profiles.length > 1;
  const { data } = useQuery({ ...bookingQuery(bookingId), enabled: hasTwoProfiles });
  return sideOn(data, user) ?? listed;
}
