import { type QueryKey, useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';

import { useSteadyRead } from '@/hooks/useSteadyRead';
import { bookingKeys } from '@/services/bookings/booking.cache';
import { getBookingById } from '@/services/bookings/booking.service';
import { isGoneError } from '@/services/http/error-message';
import { jobGone } from '@/services/provider/provider-work.cache';

const FRESH_MS = 15_000;

type FreshJobOptions = {
  /** A team member's jobs are kept apart. */
  queryKey?: QueryKey;
  /** Between live events it is read this often, also while another screen lies over this one. */
  pollMs?: number | false;
};

/**
 * One job for a screen on which it is worked: read anew when the screen opens, since an older copy would offer steps
 * that are done. From then on a read that fails takes nothing away, except when the job isn't this person's any more.
 */
export function useFreshJob(
  id: string,
  { queryKey = bookingKeys(id).booking, pollMs = false }: FreshJobOptions = {},
) {
  const queryClient = useQueryClient();
  const read = useSteadyRead(
    useQuery({
      queryKey,
      queryFn: () => getBookingById(id),
      enabled: id !== '',
      staleTime: FRESH_MS,
      refetchOnMount: 'always',
      refetchInterval: pollMs,
    }),
  );
  const [isRead, setIsRead] = useState(false);
  if (!isRead && read.isFetchedAfterMount && read.isSuccess) setIsRead(true);

  const isGone = read.isFetchedAfterMount && read.isError && isGoneError(read.error);
  useEffect(() => {
    if (isGone) void jobGone(queryClient);
  }, [isGone, queryClient]);
  const unread = read.isFetching ? 'loading' : 'failed';
  const state = isGone ? 'gone' : isRead ? 'ready' : unread;
  return {
    state,
    job: state === 'ready' ? read.data : undefined,
    retry: () => void read.refetch(),
  };
}
