import { useState } from 'react';

import { useBookingPages } from '@/areas/job-state/useBookingPages';
import type { FilterGroup, FilterSelection } from '@/components/FilterModal';
import { bookingListQuery } from '@/services/bookings/booking.cache';
import type { BookingListFilter } from '@/services/bookings/booking.service';
import { useAuthStore } from '@/services/session/auth.store';

export type BookingView = 'all' | NonNullable<BookingListFilter['status']>;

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
  const pages = useBookingPages(
    bookingListQuery(isProvider ? { ...filter, role: 'customer' } : filter),
  );

  return {
    view,
    setView,
    filters,
    setFilters,
    filterCount: Object.values(filters).flat().length,
    hasPeriod: filter.periodDays !== undefined,
    ...pages,
  };
}

export type BookingList = ReturnType<typeof useBookingList>;
