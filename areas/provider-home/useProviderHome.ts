import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';

import { useProviderRequestSummary } from '@/areas/leads/useProviderRequestSummary';
import { isInReview } from '@/areas/provider-home/dashboard-figures';
import type { OpenCount } from '@/areas/provider-home/DashboardStats';
import { usePull } from '@/hooks/usePull';
import { useRefetchOnFocusWhenStale } from '@/hooks/useRefetchOnFocusWhenStale';
import { CHAT_INBOXES_KEY, CHAT_UNREAD_KEY } from '@/services/chat/chat.cache';
import { ApiError } from '@/services/http/api-client.service';
import { NOTIF_UNREAD_KEY } from '@/services/notifications/notification.cache';
import {
  accountStateQuery,
  AVAILABILITY_STATUS_KEY,
  myProfileQuery,
  NBI_STATUS_KEY,
  newestRequestsHeardOf,
  newestRequestsQuery,
  nextJobsQuery,
  PROVIDER_REQUEST_SUMMARY_KEY,
  readinessSummaryQuery,
} from '@/services/provider/provider-work.cache';
import type { ProviderRequestSummary } from '@/services/requests/job-request.types';
import { markStale } from '@/utils/mark-stale';

/** What a pull on the page marks as old. The rest it reads itself, for as long as the spinner turns. */
const MARKED_BY_A_PULL = [
  PROVIDER_REQUEST_SUMMARY_KEY,
  CHAT_INBOXES_KEY,
  CHAT_UNREAD_KEY,
  AVAILABILITY_STATUS_KEY,
  NBI_STATUS_KEY,
  accountStateQuery.queryKey,
];

/** Everything that a Service Provider's Home shows. Each section fails alone. */
export function useProviderHome() {
  const queryClient = useQueryClient();
  const { summary, loaded: isSummaryLoaded, hasFailed: isUncounted } = useProviderRequestSummary();

  const profile = useQuery({
    ...myProfileQuery,
    retry: (failures, error) => statusOf(error) >= 500 && failures < 2,
  });
  // The service may take it back at any time, and then what was read before is no longer true.
  const isRefused = statusOf(profile.error) === 403;
  const self = isRefused ? undefined : profile.data;
  const inReview = self !== undefined && isInReview(self);

  const readiness = useQuery({ ...readinessSummaryQuery, enabled: inReview });
  const requests = useQuery({ ...newestRequestsQuery, enabled: self !== undefined && !inReview });
  const jobs = useQuery({ ...nextJobsQuery, enabled: self !== undefined });

  useRefetchOnFocusWhenStale(profile);
  useRefetchOnFocusWhenStale(readiness);
  useRefetchOnFocusWhenStale(requests);
  useRefetchOnFocusWhenStale(jobs);
  useRequestsFollowCounts(isSummaryLoaded ? summary : null);

  const pull = usePull(() => {
    void markStale(queryClient, MARKED_BY_A_PULL, { join: true });
    return Promise.all([
      profile.refetch(),
      queryClient.refetchQueries({ queryKey: NOTIF_UNREAD_KEY }),
      ...(self ? [jobs.refetch(), (inReview ? readiness : requests).refetch()] : []),
    ]);
  });

  let openCount: OpenCount = isUncounted ? 'not known' : 'loading';
  // Who is still in review has no open requests, and no answer is waited for.
  if (isSummaryLoaded || inReview) openCount = summary.openCount;

  return {
    profile: { ...profile, data: self },
    isRefused,
    inReview,
    readiness: readiness.data,
    requests,
    jobs,
    summary,
    openCount,
    pull,
  };
}

export type ProviderHome = ReturnType<typeof useProviderHome>;

const statusOf = (error: unknown): number => (error instanceof ApiError ? error.status : 0);

/** The tabs keep the counts fresh: where they change, other requests are the newest. */
function useRequestsFollowCounts(summary: ProviderRequestSummary | null): void {
  const queryClient = useQueryClient();
  const counts = summary && `${summary.openCount} ${summary.unseenCount}`;
  const known = useRef<string | null>(null);
  useEffect(() => {
    if (counts === null) return;
    if (known.current !== null && known.current !== counts) newestRequestsHeardOf(queryClient);
    known.current = counts;
  }, [counts, queryClient]);
}
