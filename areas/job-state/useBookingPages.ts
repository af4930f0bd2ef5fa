import {
  type InfiniteData,
  type QueryKey,
  useInfiniteQuery,
  type UseInfiniteQueryOptions,
} from '@tanstack/react-query';

import type { Booking } from '@/services/bookings/booking.types';
import { eachOnce } from '@/utils/records';

/** A list of bookings that grows page by page as somebody scrolls through it. */
export function useBookingPages<Page extends { bookings: Booking[] }, Key extends QueryKey>(
  options: UseInfiniteQueryOptions<Page, Error, InfiniteData<Page, number>, Key, number>,
) {
  const query = useInfiniteQuery(options);
  return {
    // One that moved meanwhile may stand on two pages.
    bookings: eachOnce(query.data?.pages.flatMap(({ bookings }) => bookings) ?? []),
    isLoading: query.isPending,
    hasFailed: query.isError,
    hasMore: query.hasNextPage,
    hasMoreFailed: query.isFetchNextPageError,
    isReadingMore: query.isFetchingNextPage,
    isReadingAgain: query.isRefetching,
    readAgain: () => void query.refetch(),
    readMore: () => void query.fetchNextPage({ cancelRefetch: false }),
    /** At the end of what is loaded. A page that failed waits until somebody asks for it. */
    readOn: async () => {
      if (!query.hasNextPage || query.isFetchNextPageError) return;
      if (query.isRefetching) await query.refetch({ cancelRefetch: false });
      await query.fetchNextPage({ cancelRefetch: false });
    },
  };
}

export type BookingPages = ReturnType<typeof useBookingPages>;
