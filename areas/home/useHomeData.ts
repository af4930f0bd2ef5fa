import { queryOptions, useIsFetching, useQuery, useQueryClient } from '@tanstack/react-query';

import { useProgramSwitches } from '@/areas/account/useProgramSwitches';
import { useBookableCategories } from '@/areas/catalogue/useBookableCategories';
import { useSteadyRead } from '@/hooks/useSteadyRead';
import { getSukiProviders } from '@/services/account/suki.service';
import {
  activeBookingsQuery,
  activeBookingTotalQuery,
  BOOKING_LIST_KEYS,
  recentBookingsQuery,
} from '@/services/bookings/booking.cache';
import {
  CATEGORIES_QUERY_KEY,
  CLOSED_HERE_QUERY_KEY,
  SERVICE_COUNTS_KEY,
} from '@/services/catalogue/catalog.cache';
import { getActivePromotions } from '@/services/catalogue/catalog.service';
import { NOTIF_UNREAD_KEY } from '@/services/notifications/notification.cache';
import { SAVED_ADDRESSES_QUERY_KEY } from '@/services/places/saved-addresses.service';
import { isReadForEvents } from '@/utils/heard';
import { MINUTE_MS } from '@/utils/manila-clock';

/** As many as one read of the active bookings gives: from here on there may be more. */
const ACTIVE_PAGE_SIZE = 5;

const promotionsQuery = queryOptions({
  queryKey: ['activePromotions'],
  queryFn: getActivePromotions,
  staleTime: 10 * MINUTE_MS,
});

const sukiProvidersQuery = queryOptions({
  queryKey: ['sukiProviders'],
  queryFn: getSukiProviders,
  staleTime: 5 * MINUTE_MS,
});

/** What a pull on the page reads again, by the first part of the query's key. */
const REFRESHED = [
  CATEGORIES_QUERY_KEY[0],
  SERVICE_COUNTS_KEY[0],
  BOOKING_LIST_KEYS.active[0],
  BOOKING_LIST_KEYS.activeTotal[0],
  BOOKING_LIST_KEYS.recent[0],
  promotionsQuery.queryKey[0],
  sukiProvidersQuery.queryKey[0],
  NOTIF_UNREAD_KEY[0],
  SAVED_ADDRESSES_QUERY_KEY[0],
  CLOSED_HERE_QUERY_KEY[0],
];
const isRefreshed = (key: readonly unknown[]) => REFRESHED.includes(key[0] as string);

/** Everything that Home shows. Each part stands on its own: one that fails takes no other with it. */
export function useHomeData() {
  const queryClient = useQueryClient();
  const { sukiProgramEnabled } = useProgramSwitches();
  const { categories, place, bookable } = useBookableCategories();

  const active = useQuery(activeBookingsQuery);
  const { isError: hasActiveFailed } = useSteadyRead(active);
  const activeList = active.data ?? [];
  const { data: activeTotal } = useQuery({
    ...activeBookingTotalQuery,
    enabled: activeList.length >= ACTIVE_PAGE_SIZE,
  });
  const recent = useQuery(recentBookingsQuery);
  const promotions = useQuery(promotionsQuery);
  const suki = useQuery({ ...sukiProvidersQuery, enabled: sukiProgramEnabled });

  const rereads = useIsFetching({
    predicate: (query) =>
      isRefreshed(query.queryKey) &&
      query.queryKey[0] !== BOOKING_LIST_KEYS.activeTotal[0] &&
      query.state.status !== 'pending' &&
      !isReadForEvents(query),
  });

  return {
    categories,
    bookable,
    place,
    active: {
      list: activeList,
      // A total that was read while the list was longer says nothing about a short one.
      total: activeList.length >= ACTIVE_PAGE_SIZE ? (activeTotal ?? 0) : 0,
      hasFailed: hasActiveFailed,
      isFetching: active.isFetching,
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
