import { serviceCountsQuery } from '@/areas/catalogue/useCategoryServiceCounts';
import { queryClient } from '@/areas/shell/root-layout/query-client';
import { activeBookingsQuery } from '@/services/bookings/booking.cache';
import { categoriesQuery } from '@/services/catalogue/catalog.cache';
import { savedAddressesQuery } from '@/services/places/saved-addresses.cache';
import {
  myProfileQuery,
  newestRequestsQuery,
  nextJobsQuery,
} from '@/services/provider/provider-work.cache';
import { useAuthStore } from '@/services/session/auth.store';
import type { UserRole } from '@/services/session/signed-in-user';
import { askForAuthMethodsEarly } from '@/services/sign-in/auth-methods.service';
import { assignedJobsQuery } from '@/services/staff/staff.cache';

/** What stands at the top of each role's Home. */
const FIRST_READS: Readonly<Record<UserRole, () => Promise<void>[]>> = {
  customer: () => [
    queryClient.prefetchQuery(categoriesQuery),
    queryClient.prefetchQuery(serviceCountsQuery),
    queryClient.prefetchQuery(activeBookingsQuery),
    queryClient.prefetchQuery(savedAddressesQuery),
  ],
  provider: () => [
    queryClient.prefetchQuery(myProfileQuery),
    queryClient.prefetchQuery(newestRequestsQuery),
    queryClient.prefetchQuery(nextJobsQuery),
  ],
  provider_staff: () => [queryClient.prefetchQuery(assignedJobsQuery)],
};

/**
 * Asks for what the first screen will show before there is a screen. One that fails is asked for again by the screen.
 * Resolves once the screen can be drawn in its final form: the sign-in form depends on what the service offers, any other
 * fills itself.
 */
export async function readAhead(): Promise<void> {
  const { isAuthenticated, user } = useAuthStore.getState();
  if (!isAuthenticated) await askForAuthMethodsEarly();
  else if (user?.role) FIRST_READS[user.role]();
}
