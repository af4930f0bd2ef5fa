/** What the query cache holds of a Service Provider's team, and of somebody's own teams, invitations and given jobs. */
import { queryOptions, type QueryClient } from '@tanstack/react-query';

import { readAllPages } from '@/services/http/record-pages';
import { getProviderBookings } from '@/services/provider/provider-self.service';
import {
  PROVIDER_JOB_LIST_KEYS,
  PROVIDER_STAFF_KEY,
} from '@/services/provider/provider-work.cache';
import { getMyAssignedJobs, getMyInvites, getMyTeams } from '@/services/staff/staff.service';
import type { StaffMember } from '@/services/staff/staff.types';
import { editCached } from '@/utils/edit-cached';
import { MINUTE_MS } from '@/utils/manila-clock';
import { markHeard } from '@/utils/heard';
import { markStale } from '@/utils/mark-stale';

const STALE_MS = MINUTE_MS / 2;

/** All jobs under way, some of which were given to the team. */
export const teamJobsQuery = queryOptions({
  queryKey: [...PROVIDER_JOB_LIST_KEYS.jobs, 'active', 'team-assignments'],
  queryFn: () =>
    readAllPages(async (page) => {
      const { bookings, total } = await getProviderBookings('active', page, 50);
      return { items: bookings, total };
    }),
  staleTime: STALE_MS,
});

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

/** The Service Provider invited somebody or sent them for review, or may have. */
export const ownTeamChanged = (queryClient: QueryClient) =>
  markStale(queryClient, [PROVIDER_STAFF_KEY]);

/** Somebody is out of the Service Provider's team: the lists say so at once. */
export function memberRemoved(queryClient: QueryClient, staffId: string): Promise<void> {
  editCached<StaffMember[]>(queryClient, PROVIDER_STAFF_KEY, (team) =>
    team.map((member) =>
      member.id === staffId ? { ...member, status: 'deactivated' as const } : member,
    ),
  );
  return ownTeamChanged(queryClient);
}

/** An invitation was accepted or declined, or may have been. */
export const invitesChanged = (queryClient: QueryClient) =>
  markStale(queryClient, [myInvitesQuery.queryKey, myTeamsQuery.queryKey]);

/** Somebody left a team, or may have. */
export const teamsChanged = (queryClient: QueryClient) =>
  markStale(queryClient, [myTeamsQuery.queryKey, assignedJobsQuery.queryKey]);

/** A Service Provider's own team, and those that somebody belongs to or is invited to. */
export const TEAM_KEYS = [
  PROVIDER_STAFF_KEY,
  myInvitesQuery.queryKey,
  myTeamsQuery.queryKey,
] as const;

/** There is news of one of them. */
export const teamsHeardOf = (queryClient: QueryClient): void =>
  markHeard(queryClient, [...TEAM_KEYS, assignedJobsQuery.queryKey]);
