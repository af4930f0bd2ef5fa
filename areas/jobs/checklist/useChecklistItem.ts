import { useQueryClient } from '@tanstack/react-query';

import { checklistKey, itemPress, withItem } from '@/areas/jobs/checklist/checklist-rules';
import type { JobChecklistState } from '@/areas/jobs/checklist/useJobChecklist';
import { plainJobStatusError } from '@/areas/jobs/provider-job-copy';
import { takePhoto } from '@/areas/jobs/take-photo';
import { useOneAtATime } from '@/hooks/useOneAtATime';
import { isPressed, usePress } from '@/hooks/usePress';
import { bookingKeys } from '@/services/bookings/booking.cache';
import {
  type JobChecklist,
  type JobChecklistItem,
  saveChecklistItem,
} from '@/services/bookings/job-checklist.service';
import { providerWorkKeys } from '@/services/provider/provider-work.cache';
import { editCached } from '@/utils/edit-cached';
import { markHeard } from '@/utils/heard';
import { markStale } from '@/utils/mark-stale';

/** `before`: the item as it was, which it is again when the service doesn't have the change. */
type Change = { before: JobChecklistItem; isCompleted: boolean; photo?: string };

/** Ticks one item, or keeps a photo with it. Others can be saved at the same time. */
export function useChecklistItem(
  jobId: string,
  item: JobChecklistItem,
  { photos, change }: Pick<JobChecklistState, 'photos' | 'change'>,
) {
  const queryClient = useQueryClient();
  const camera = useOneAtATime();
  const what = itemPress(jobId, item.id);

  const saving = usePress({
    what,
    async send({ before, isCompleted, photo }: Change) {
      const kept = photo === undefined ? null : await photos.upload(photo);
      await saveChecklistItem(jobId, before.id, isCompleted, kept?.id ?? before.photoId);
      const saved = {
        isCompleted,
        ...(kept && { photoId: kept.id, photoUrl: kept.storageUrl ?? photo }),
      };
      change(before.id, saved);
      // For whoever has left the list meanwhile and opened it anew.
      editCached<JobChecklist>(queryClient, checklistKey(jobId), (checklist) =>
        withItem(checklist, before.id, saved),
      );
    },
    changed(_, error) {
      const { proofSummary, booking } = bookingKeys(jobId);
      // After a failure the job may have gone on, which locks the list.
      if (error) void markStale(queryClient, [booking, providerWorkKeys(jobId).staffJob]);
      // Only the pages behind show it: they read it once when they are seen.
      else markHeard(queryClient, [proofSummary]);
    },
    onFailed(error, { before, photo }) {
      change(before.id, { isCompleted: before.isCompleted, photoUrl: before.photoUrl });
      return plainJobStatusError(error, `Couldn't save${photo ? ' the photo' : ''}. Try again.`);
    },
  });

  function save(shown: Partial<JobChecklistItem>, sent: Change): void {
    if (isPressed(queryClient, what)) return;
    change(item.id, shown);
    saving.press(sent);
  }

  return {
    isBusy: saving.isBusy || camera.isBusy,
    tick() {
      const isCompleted = !item.isCompleted;
      save({ isCompleted }, { before: item, isCompleted });
    },
    addPhoto: () =>
      void camera.run(async () => {
        const photo = await takePhoto();
        const isCompleted = item.isCompleted === true;
        if (photo) save({ photoUrl: photo }, { before: item, isCompleted, photo });
      }),
  };
}
