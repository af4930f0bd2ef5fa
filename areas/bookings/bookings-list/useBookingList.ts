import { useInfiniteQuery } from '@tanstack/react-query';
import { useState } from 'react';

import type { FilterGroup, FilterSelection } from '@/components/FilterModal';
import { bookingListQuery } from '@/services/bookings/booking.cache';
import type { BookingListFilter } from '@/services/bookings/booking.service';
import { useAuthStore } from '@/services/session/auth.store';
import { eachOnce } from '@/utils/records';

export type BookingView = 'all' | 'active' | 'completed' | 'cancelled';

/** What can be chosen in the sheet behind "Sort". */
export const FILTER_GROUPS = [
  {
    key: 'sort',
    label: 'Sort by',
    options: [
      { value: 'newest', label: 'Newest first' },
      { value: 'oldest', label: 'Oldest first' },
    ],
  },
  {
    key: 'period',
    label: 'Dates',
    options: [
      { value: '30d', label: 'Last 30 days' },
      { value: '90d', label: 'Last 90 days' },
    ],
  },
] as const satisfies readonly FilterGroup[];

const DAYS: Readonly<Record<string, number>> = { '30d': 30, '90d': 90 };

function filterFor(view: BookingView, { sort = [], period = [] }: FilterSelection) {
  const filter: BookingListFilter = {};
  if (view !== 'all') filter.status = view;
  if (sort[0] === 'newest' || sort[0] === 'oldest') filter.sort = sort[0];
  const periodDays = DAYS[period[0] ?? ''];
  if (periodDays) filter.periodDays = periodDays;
  return filter;
}

/** The customer's requests and bookings, with the view, the order and the dates that were chosen. */
export function useBookingList() {
  const [view, setView] = useState<BookingView>('all');
  const [filters, setFilters] = useState<FilterSelection>({});
  const isProvider = useAuthStore(({ user }) => user?.role === 'provider');
  const filter = filterFor(view, filters);
  const query = useInfiniteQuery(
    bookingListQuery(isProvider ? { ...filter, role: 'customer' } : filter),
  );

  return {
    view,
    setView,
    filters,
    setFilters,
    filterCount: Object.values(filters).flat().length,
    hasPeriod: filter.periodDays !== undefined,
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

export type BookingList = ReturnType<typeof useBookingList>;
