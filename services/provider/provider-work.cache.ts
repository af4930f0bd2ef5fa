/**
 * What the query cache holds of a Service Provider's requests, quotes and jobs: the keys, and for each change everything
 * that it makes old.
 */
import type { QueryClient } from '@tanstack/react-query';

import { bookingKeys } from '@/services/bookings/booking.cache';
import { markStale } from '@/utils/mark-stale';

export const PROVIDER_LEADS_KEY = ['provider-leads'] as const;
export const MY_QUOTES_KEY = ['provider-my-quotes'] as const;
export const PROVIDER_REQUEST_SUMMARY_KEY = ['provider-request-summary'] as const;
export const AVAILABILITY_STATUS_KEY = ['availability-status'] as const;
export const PROVIDER_PROFILE_KEY = ['providerProfile'] as const;

/** Lists that any job may stand in: the Jobs tab and the calendar, and those of a team member. */
export const PROVIDER_JOB_LIST_KEYS = {
  jobs: ['providerJobs'],
  bookings: ['providerBookings'],
  calendar: ['provider-calendar'],
  staffJobs: ['staffJobs'],
} as const;

/** One request or job, by the booking's id. Owners and ids may follow in longer keys. */
export const providerWorkKeys = (id: string) =>
  ({
    request: ['providerJobRequest', id],
    ownQuote: ['providerOwnQuote', id],
    commission: ['providerCommissionPreview', id],
    changeOrders: ['providerChangeOrders', id],
    staffJob: ['staffJob', id],
  }) as const;

/** A quote was sent, changed, withdrawn or answered, or a request was passed on or closed. Reads under way go on. */
export async function quoteChanged(queryClient: QueryClient, id: string): Promise<void> {
  const { request, ownQuote } = providerWorkKeys(id);
  await markStale(
    queryClient,
    [request, ownQuote, PROVIDER_LEADS_KEY, MY_QUOTES_KEY, PROVIDER_REQUEST_SUMMARY_KEY],
    { join: true },
  );
}

/** A job went on: a new status, person, time, photo or charge. */
export async function jobChanged(queryClient: QueryClient, id: string): Promise<void> {
  const { booking, proofSummary, photos } = bookingKeys(id);
  const { changeOrders, staffJob } = providerWorkKeys(id);
  await markStale(queryClient, [
    booking,
    proofSummary,
    photos,
    changeOrders,
    staffJob,
    ...Object.values(PROVIDER_JOB_LIST_KEYS),
  ]);
}
