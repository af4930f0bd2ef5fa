import {
  type InfiniteData,
  type QueryKey,
  useInfiniteQuery,
  type UseInfiniteQueryOptions,
} from '@tanstack/react-query';

import { pagedList } from '@/hooks/paged-list';
import type { Booking } from '@/services/bookings/booking.types';

/** A list of bookings that grows page by page as somebody scrolls through it. */
export function useBookingPages<Page extends { bookings: Booking[] }, Key extends QueryKey>(
  options: UseInfiniteQueryOptions<Page, Error, InfiniteData<Page, number>, Key, number>,
) {
  const query = useInfiniteQuery(options);
  const { items, ...list } = pagedList(query, ({ bookings }) => bookings);
  return { ...list, bookings: items, hasFailed: query.isError };
}

export type BookingPages = ReturnType<typeof useBookingPages>;
