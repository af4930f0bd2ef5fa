import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';

import { withItem } from '@/areas/jobs/checklist/checklist-rules';
import { takePhoto } from '@/areas/jobs/take-photo';
import { useIsMounted } from '@/hooks/useIsMounted';
import { bookingKeys } from '@/services/bookings/booking.cache';
import {
  getJobChecklist,
  type JobChecklist,
  type JobChecklistItem,
  saveChecklistItem,
} from '@/services/bookings/job-checklist.service';
import { jobPhotoUploader } from '@/services/bookings/job-photos.service';
import { getErrorMessage } from '@/services/http/error-message';
import { providerWorkKeys } from '@/services/provider/provider-work.cache';
import { showToast } from '@/services/toast.service';
import { markStale } from '@/utils/mark-stale';

/** A job's checklist, read at each visit. What is changed here shows at once and is saved behind it. */
export function useJobChecklist(jobId: string, isEditable: boolean) {
  const queryClient = useQueryClient();
  const isMounted = useIsMounted();
  const read = useQuery({
    queryKey: ['jobChecklist', jobId],
    queryFn: () => getJobChecklist(jobId),
    enabled: jobId !== '',
    // A copy kept from the last visit would lack what has been ticked since, here or on another phone.
    gcTime: 0,
    staleTime: Infinity,
  });
  const [uploadPhoto] = useState(() => jobPhotoUploader(jobId, 'checklist'));
  const [changed, setChanged] = useState<JobChecklist | null>(null);
  const checklist = changed ?? read.data;

  // Asking for the checklist makes it, and the work record tells of it from then on.
  const isRead = read.isSuccess;
  useEffect(() => {
    if (isRead) void markStale(queryClient, [bookingKeys(jobId).proofSummary]);
  }, [isRead, jobId, queryClient]);

  // Held outside the drawing: a second tap may come before the item is drawn as busy.
  const saving = useRef(new Set<string>());
  const [busyIds, setBusyIds] = useState<readonly string[]>([]);

  function change(itemId: string, fields: Partial<JobChecklistItem>): void {
    setChanged((latest) => {
      const current = latest ?? read.data;
      return current ? withItem(current, itemId, fields) : latest;
    });
  }

  /** Shows the change, saves it, and takes it back when the service doesn't have it. */
  async function save(
    item: JobChecklistItem,
    shown: Partial<JobChecklistItem>,
    send: () => Promise<Partial<JobChecklistItem>>,
    failed: string,
  ): Promise<void> {
    change(item.id, shown);
    try {
      change(item.id, await send());
      void markStale(queryClient, [bookingKeys(jobId).proofSummary]);
    } catch (error) {
      const { isCompleted, photoUrl } = item;
      change(item.id, { isCompleted, photoUrl });
      if (isMounted()) showToast(getErrorMessage(error, failed), 'error');
      // The job may have gone on, which locks the list.
      void markStale(queryClient, [bookingKeys(jobId).booking, providerWorkKeys(jobId).staffJob]);
    }
  }

  async function hold(item: JobChecklistItem, work: () => Promise<void>): Promise<void> {
    if (!isEditable || saving.current.has(item.id)) return;
    const show = () => setBusyIds([...saving.current]);
    saving.current.add(item.id);
    show();
    try {
      await work();
    } finally {
      saving.current.delete(item.id);
      show();
    }
  }

  return {
    checklist,
    isLoading: read.isFetching && !checklist,
    error: checklist ? null : read.error,
    retry: () => void read.refetch(),
    busyIds,
    tick: (item: JobChecklistItem) =>
      hold(item, () => {
        const isCompleted = !item.isCompleted;
        return save(
          item,
          { isCompleted },
          async () => {
            await saveChecklistItem(jobId, item.id, isCompleted, item.photoId);
            return {};
          },
          "Couldn't save. Try again.",
        );
      }),
    addPhoto: (item: JobChecklistItem) =>
      hold(item, async () => {
        const uri = await takePhoto();
        if (!uri) return;
        await save(
          item,
          { photoUrl: uri },
          async () => {
            const photo = await uploadPhoto(uri);
            await saveChecklistItem(jobId, item.id, item.isCompleted === true, photo.id);
            return { photoId: photo.id, photoUrl: photo.storageUrl ?? uri };
          },
          "Couldn't save the photo. Try again.",
        );
      }),
  };
}
