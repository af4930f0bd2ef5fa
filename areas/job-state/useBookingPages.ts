import { usePages } from '@/hooks/usePages';
import type { Booking } from '@/services/bookings/booking.types';
import type { ListPage, PagedQuery } from '@/utils/paged-query';

/** A list of bookings that grows page by page as somebody scrolls through it. */
export function useBookingPages(options: PagedQuery<ListPage<Booking>>) {
  const { items, read, ...list } = usePages(options);
  return { ...list, bookings: items, hasAnyReadFailed: read.isError || list.hasMoreFailed };
}

export type BookingPages = ReturnType<typeof useBookingPages>;
