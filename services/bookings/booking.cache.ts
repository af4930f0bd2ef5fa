/**
 * What the query cache holds of a customer's requests, quotes and bookings, which are one record by one id: the keys,
 * the shared reads, and for each change everything that it makes old. Screens and live events say what happened here,
 * and never list keys themselves.
 */
import { queryOptions, type QueryClient } from '@tanstack/react-query';

import { getBookingById } from '@/services/bookings/booking.service';
import { walletKeys } from '@/services/payments/wallet.cache';
import { getBookingQuotes } from '@/services/requests/job-request.service';
import { markStale } from '@/utils/mark-stale';

const FRESH_MS = 30_000;

/** Lists and counts that any request or booking may stand in. */
export const BOOKING_LIST_KEYS = {
  /** The Bookings tab, under longer keys. */
  bookings: ['bookings'],
  /** Home. */
  active: ['activeBookings'],
  activeTotal: ['activeBookingsTotal'],
  recent: ['recentBookings'],
  /** The badge of the Bookings tab. */
  summary: ['customer-request-summary'],
} as const;

export const bookingKeys = (id: string) =>
  ({
    requestStatus: ['request-status', id],
    quotes: ['bookingQuotes', id],
    invited: ['invitedProviders', id],
    booking: ['booking', id],
    /** The result page after a payment. */
    detail: ['bookingDetail', id],
    changeOrders: ['changeOrders', id],
    proofSummary: ['bookingProofSummary', id],
    photos: ['bookingPhotos', id],
    review: ['bookingReview', id],
    tips: ['bookingTips', id],
    reschedule: ['bookingRescheduleRequests', id],
  }) as const;

export const bookingQuery = (id: string) =>
  queryOptions({
    queryKey: bookingKeys(id).booking,
    queryFn: () => getBookingById(id),
    staleTime: FRESH_MS,
  });

export const bookingQuotesQuery = (id: string) =>
  queryOptions({
    queryKey: bookingKeys(id).quotes,
    queryFn: () => getBookingQuotes(id),
    staleTime: FRESH_MS,
  });

type Options = { join?: boolean };

/** A request or booking came into being, or ended, or something unknown happened to one: every list is old. */
export const bookingListsChanged = (queryClient: QueryClient, options?: Options) =>
  markStale(queryClient, Object.values(BOOKING_LIST_KEYS), options);

/** A request was quoted, changed, cancelled or reopened. */
export async function requestChanged(queryClient: QueryClient, id: string, options?: Options) {
  const { requestStatus, quotes, invited, booking, detail } = bookingKeys(id);
  await Promise.all([
    markStale(queryClient, [requestStatus, quotes, invited, booking, detail], options),
    bookingListsChanged(queryClient, options),
  ]);
}

/** A booking went on: a new status, time, person, photo, extra work. */
export async function bookingChanged(queryClient: QueryClient, id: string, options?: Options) {
  await Promise.all([
    markStale(queryClient, Object.values(bookingKeys(id)), options),
    bookingListsChanged(queryClient, options),
  ]);
}

/** Money was taken for a booking, or may have been. */
export async function bookingPaid(queryClient: QueryClient, id: string, options?: Options) {
  await Promise.all([
    bookingChanged(queryClient, id, options),
    markStale(queryClient, Object.values(walletKeys), options),
  ]);
}
