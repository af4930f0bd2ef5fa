/** What the query cache holds of somebody's own teams, invitations and given jobs. */
import { queryOptions, type QueryClient } from '@tanstack/react-query';

import { PROVIDER_JOB_LIST_KEYS } from '@/services/provider/provider-work.cache';
import { getMyAssignedJobs, getMyInvites, getMyTeams } from '@/services/staff/staff.service';
import { MINUTE_MS } from '@/utils/manila-clock';
import { markStale } from '@/utils/mark-stale';

const STALE_MS = MINUTE_MS / 2;

export const myInvitesQuery = queryOptions({
  queryKey: ['myInvites'],
  queryFn: getMyInvites,
  staleTime: STALE_MS,
});

export const myTeamsQuery = queryOptions({
  queryKey: ['staffTeams'],
  queryFn: getMyTeams,
  staleTime: STALE_MS,
});

export const assignedJobsQuery = queryOptions({
  queryKey: PROVIDER_JOB_LIST_KEYS.staffJobs,
  queryFn: getMyAssignedJobs,
  staleTime: STALE_MS,
});

/** An invitation was accepted or declined, or may have been. */
export const invitesChanged = (queryClient: QueryClient) =>
  markStale(queryClient, [myInvitesQuery.queryKey, myTeamsQuery.queryKey]);

/** Somebody left a team, or may have. */
export const teamsChanged = (queryClient: QueryClient) =>
  markStale(queryClient, [myTeamsQuery.queryKey, assignedJobsQuery.queryKey]);
