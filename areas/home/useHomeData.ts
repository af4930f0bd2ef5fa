import { useIsFetching, useQuery, useQueryClient } from '@tanstack/react-query';

import { useProgramSwitches } from '@/areas/account/useProgramSwitches';
import { CATEGORIES_QUERY_KEY, useCatalogCategories } from '@/areas/catalogue/useCatalogCategories';
import {
  useCategoryServiceCounts,
  withBookableServices,
} from '@/areas/catalogue/useCategoryServiceCounts';
import { CLOSED_HERE_QUERY_KEY } from '@/areas/catalogue/useClosedHereCategoryIds';
import { useCustomerServiceCoverage } from '@/areas/catalogue/useCustomerServiceCoverage';
import { NOTIF_UNREAD_KEY } from '@/areas/notifications/notification-list';
import { getSukiProviders } from '@/services/account/suki.service';
import { getActiveBookings, getRecentBookings } from '@/services/bookings/booking.service';
import { getActivePromotions } from '@/services/catalogue/catalog.service';
import { apiClient } from '@/services/http/api-client.service';
import { SAVED_ADDRESSES_QUERY_KEY } from '@/services/places/saved-addresses.service';
import { MINUTE_MS } from '@/utils/manila-clock';
import { fieldsOf } from '@/utils/records';

/** As many as one read of the active bookings gives: from here on there may be more. */
const ACTIVE_PAGE_SIZE = 5;

/** What a pull on the page reads again, by the first part of the query's key. */
const REFRESHED = [
  CATEGORIES_QUERY_KEY[0],
  'catalog-service-counts',
  'activeBookings',
  'activeBookingsTotal',
  'recentBookings',
  'activePromotions',
  'sukiProviders',
  NOTIF_UNREAD_KEY[0],
  SAVED_ADDRESSES_QUERY_KEY[0],
  CLOSED_HERE_QUERY_KEY[0],
];
const isRefreshed = (key: readonly unknown[]) => REFRESHED.includes(key[0] as string);

/** How many requests and bookings are under way in all; null when the service doesn't say. */
async function getActiveBookingTotal(): Promise<number | null> {
  const response = await apiClient.get('/api/v1/bookings', {
    params: { status: 'active', page: 1, pageSize: 1 },
  });
  const { total } = fieldsOf(response.data?.meta);
  const count = typeof total === 'string' && total.trim() ? Number(total) : total;
  return typeof count === 'number' && Number.isFinite(count) && count >= 0 ? count : null;
}

/** Everything that Home shows. Each part stands on its own: one that fails takes no other with it. */
export function useHomeData() {
  const queryClient = useQueryClient();
  const { sukiProgramEnabled } = useProgramSwitches();
  const categories = useCatalogCategories();
  const { data: counts } = useCategoryServiceCounts();
  const place = useCustomerServiceCoverage();

  const active = useQuery({
    queryKey: ['activeBookings'],
    queryFn: getActiveBookings,
    staleTime: MINUTE_MS,
  });
  const activeList = active.data ?? [];
  const { data: activeTotal } = useQuery({
    queryKey: ['activeBookingsTotal'],
    queryFn: getActiveBookingTotal,
    staleTime: MINUTE_MS,
    enabled: activeList.length >= ACTIVE_PAGE_SIZE,
  });
  const recent = useQuery({
    queryKey: ['recentBookings'],
    queryFn: () => getRecentBookings(3),
    staleTime: 5 * MINUTE_MS,
  });
  const promotions = useQuery({
    queryKey: ['activePromotions'],
    queryFn: getActivePromotions,
    staleTime: 10 * MINUTE_MS,
  });
  const suki = useQuery({
    queryKey: ['sukiProviders'],
    queryFn: getSukiProviders,
    staleTime: 5 * MINUTE_MS,
    enabled: sukiProgramEnabled,
  });

  const rereads = useIsFetching({
    predicate: ({ queryKey, state }) =>
      isRefreshed(queryKey) && queryKey[0] !== 'activeBookingsTotal' && state.status !== 'pending',
  });

  return {
    categories,
    bookable: place.coverage.dropClosed(withBookableServices(categories.data ?? [], counts)),
    place,
    active: {
      list: activeList,
      // A total that was read while the list was longer says nothing about a short one.
      total: activeList.length >= ACTIVE_PAGE_SIZE ? (activeTotal ?? 0) : 0,
      isError: active.isError,
      refetch: active.refetch,
    },
    recent: recent.isError ? [] : (recent.data ?? []),
    promotions: promotions.isError ? [] : (promotions.data ?? []),
    suki: sukiProgramEnabled ? (suki.data ?? []) : [],
    /** Nothing booked so far, as far as the service has said. */
    isFirstTime:
      active.isSuccess && recent.isSuccess && activeList.length === 0 && recent.data.length === 0,
    isRefreshing: rereads > 0,
    /** Reads again what is in use: a read that waits for something else is left alone. */
    refresh: () =>
      void queryClient.refetchQueries({
        type: 'active',
        predicate: ({ queryKey }) => isRefreshed(queryKey),
      }),
  };
}

export type HomeData = ReturnType<typeof useHomeData>;
