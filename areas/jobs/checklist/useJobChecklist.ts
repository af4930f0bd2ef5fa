import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useState } from 'react';

import { checklistKey, itemPress } from '@/areas/jobs/checklist/checklist-rules';
import { useIsPressed } from '@/hooks/usePress';
import { bookingKeys } from '@/services/bookings/booking.cache';
import { getJobChecklist } from '@/services/bookings/job-checklist.service';
import { newJobPhotos } from '@/services/bookings/job-photos.service';
import { markStale } from '@/utils/mark-stale';

/** A job's checklist, read at each visit. What is changed here shows at once and is saved behind it. */
export function useJobChecklist(jobId: string) {
  const queryClient = useQueryClient();
  const read = useQuery({
    queryKey: checklistKey(jobId),
    queryFn: () => getJobChecklist(jobId),
    enabled: jobId !== '',
    // A copy kept from the last visit would lack what has been ticked since, here or on another phone.
    gcTime: 0,
    staleTime: Infinity,
  });
  const [photos] = useState(() => newJobPhotos(jobId, 'checklist'));

  // Asking for the checklist makes it, and the work record tells of it from then on.
  const isRead = read.isSuccess;
  useEffect(() => {
    if (isRead) void markStale(queryClient, [bookingKeys(jobId).proofSummary]);
  }, [isRead, jobId, queryClient]);

  return {
    checklist: read.data,
    isLoading: read.isFetching,
    error: read.error,
    retry: () => void read.refetch(),
    /** One of the items is being saved. */
    isSaving: useIsPressed(itemPress(jobId)),
    uploadPhoto: photos.upload,
  };
}
