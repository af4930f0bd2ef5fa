import { useQuery } from '@tanstack/react-query';

import { hasAccepted, isListed } from '@/areas/provider-tools/team/team-rules';
import { usePull } from '@/hooks/usePull';
import type { Booking } from '@/services/bookings/booking.types';
import { providerStaffQuery } from '@/services/provider/provider-work.cache';
import { teamJobsQuery } from '@/services/staff/staff.cache';

const isGiven = ({ performerStaffId }: Booking) => Boolean(performerStaffId);

/** The team of the signed-in Service Provider, and the jobs that were given to it. */
export function useTeam() {
  // A notice about a member's approval leads here.
  const staff = useQuery({ ...providerStaffQuery, refetchOnMount: 'always' });
  const everybody = staff.data ?? [];
  // Nobody else can have been given a job.
  const mayHaveJobs = everybody.some(hasAccepted);
  const jobs = useQuery({ ...teamJobsQuery, enabled: mayHaveJobs });
  const pull = usePull(() => Promise.all([staff.refetch(), mayHaveJobs && jobs.refetch()]));
  return {
    staff,
    jobs,
    mayHaveJobs,
    members: everybody.filter(isListed),
    assignments: mayHaveJobs ? (jobs.data ?? []).filter(isGiven) : [],
    /** Also of those who have left. */
    performerOf: ({ performerStaffId }: Booking) =>
      everybody.find(({ id }) => id === performerStaffId),
    pull,
  };
}

export type Team = ReturnType<typeof useTeam>;
