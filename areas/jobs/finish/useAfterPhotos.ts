import { useEffect, useState } from 'react';

import { AFTER_PHOTO_SLOTS } from '@/areas/jobs/finish/finish-rules';
import { takePhoto } from '@/areas/jobs/take-photo';
import { newJobPhotos } from '@/services/bookings/job-photos.service';
import { interruptedPick } from '@/services/media/image-picker-loader';
import { shrinkPhoto } from '@/services/media/single-photo';

const EMPTY: readonly (string | null)[] = Array.from({ length: AFTER_PHOTO_SLOTS }, () => null);

/** What the form held, and what was being taken, when Android ended the app. */
async function interruptedPhotos(formId: string): Promise<string[]> {
  const pick = interruptedPick(formId);
  if (!pick) return [];
  const [photo] = (await pick.take().catch(() => null)) ?? [];
  return [...pick.earlier, ...(photo ? [await shrinkPhoto(photo)] : [])];
}

/** The new photos of the done work, each in its place. They are there again when Android has ended the app behind its camera. */
export function useAfterPhotos(jobId: string) {
  const formId = `finish ${jobId}`;
  const [uploads] = useState(() => newJobPhotos(jobId, 'after'));
  const [slots, setSlots] = useState(EMPTY);
  const taken = slots.filter((uri) => uri !== null);

  useEffect(() => {
    const fill = (found: readonly string[]) =>
      setSlots((all) => {
        const rest = [...found];
        return all.map((uri) => uri ?? rest.shift() ?? null);
      });
    interruptedPhotos(formId).then(fill, () => {});
  }, [formId]);

  return {
    slots,
    taken,
    /** They are only on the phone. */
    isUnsaved: taken.some((uri) => !uploads.isUp(uri)),
    take: async (slot: number) => {
      // What is up already is found there.
      const earlier = taken.filter((uri) => uri !== slots[slot] && !uploads.isUp(uri));
      const uri = await takePhoto({ formId, earlier });
      if (uri) setSlots((all) => all.map((one, index) => (index === slot ? uri : one)));
    },
    upload: uploads.upload,
  };
}
