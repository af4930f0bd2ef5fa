import {
  PHOTOS_LEFT_OUT_COPY,
  REQUEST_TOTAL_COPY,
  settingsCopy,
  VOICE_STOPPED_AT_LIMIT_COPY,
} from '@/areas/media/job-media-picker/copy';
import { useMediaGate, type MediaAddingOptions } from '@/areas/media/job-media-picker/useMediaGate';
import { useVideoAdding } from '@/areas/media/job-media-picker/useVideoAdding';
import { pickedVoiceNote } from '@/areas/media/picked-voice-note';
import { useInterruptedPick } from '@/areas/media/useInterruptedPick';
import type { RecordedVoiceNote } from '@/areas/media/picked-voice-note';
import { heldItems } from '@/services/media/held-items';
import { voiceSecondsThatFit } from '@/services/media/media-limits';
import { pickPhotos } from '@/services/media/pick-photos';
import { eachReason, pickedFromAsset } from '@/services/media/picked-media';
import type { PickerAsset } from '@/platform/photo-picker';
import { resizePhotoForUpload } from '@/services/media/resize-photo';

/** A note this close to the longest length was ended by the recorder, not by the person. */
const STOPPED_BY_ITSELF_MS = 500;

/** How photos, videos and voice notes are picked or recorded, checked against the request's limits and queued. */
export function useMediaAdding(options: MediaAddingOptions) {
  const gate = useMediaGate(options);
  const video = useVideoAdding(gate);
  const { limits, pickLimits, photoRoom, videoRoom, notice, showNotice } = gate;
  const voiceMaxSeconds = voiceSecondsThatFit(limits.voiceMaxSeconds, limits.voiceMaxBytes);

  async function addPhotos(source: 'camera' | 'library'): Promise<void> {
    if (gate.disabled || photoRoom === 0) return;
    await gate.prepare('photo', async (isCurrent) => {
      const picked = await pickPhotos(source, {
        formId: gate.formId,
        typed: gate.items,
        isWanted: isCurrent,
        limit: photoRoom,
      });
      if (typeof picked !== 'string') await takePhotos(picked, isCurrent);
      else if (isCurrent())
        showNotice('photo', settingsCopy(source === 'camera' ? 'camera' : 'photo and video'));
    });
  }

  async function takePhotos(
    assets: readonly PickerAsset[] | null,
    isCurrent: () => boolean,
  ): Promise<void> {
    if (!isCurrent() || !assets?.length) return;
    const problems: string[] = [];
    let addedBytes = 0;
    // One after another: a large photo takes tens of megabytes while it is shrunk.
    for (const asset of assets.slice(0, photoRoom)) {
      const resized = await resizePhotoForUpload(asset);
      if (!isCurrent()) return;
      const result = pickedFromAsset(resized, 'photo', pickLimits);
      if (!result.ok) {
        problems.push(result.message);
      } else if (gate.isOverTotal(result.picked.size, addedBytes)) {
        problems.push(REQUEST_TOTAL_COPY);
      } else {
        addedBytes += result.picked.size;
        gate.add(result.picked);
      }
    }
    if (problems.length > 0) showNotice('photo', eachReason(problems));
    else if (assets.length > photoRoom) showNotice('photo', PHOTOS_LEFT_OUT_COPY, true);
  }

  useInterruptedPick(gate.formId ? [gate.formId] : [], ({ kind, typed, take }) =>
    gate.prepare(kind, async (isCurrent, signal) => {
      gate.restore(typed(heldItems()) ?? []);
      const picked = await take();
      if (kind === 'photo') await takePhotos(picked, isCurrent);
      else await video.takePickedVideo(picked[0] ?? null, isCurrent, signal);
    }),
  );

  function takeVoiceNote(note: RecordedVoiceNote): void {
    const picked = pickedVoiceNote(note);
    const isTooLarge = note.size > limits.voiceMaxBytes;
    if (isTooLarge || gate.isOverTotal(note.size)) {
      picked.releaseSource();
      showNotice(
        'voice',
        isTooLarge
          ? 'This voice note is larger than allowed. Record a shorter one.'
          : REQUEST_TOTAL_COPY,
      );
      return;
    }
    gate.add(picked);
    if (note.durationMs >= voiceMaxSeconds * 1000 - STOPPED_BY_ITSELF_MS)
      showNotice('voice', VOICE_STOPPED_AT_LIMIT_COPY, true);
    // What was wrong with the last try no longer holds.
    else if (notice?.kind === 'voice') gate.clearNotice();
  }

  return {
    notice,
    photoRoom,
    videoRoom,
    voiceMaxSeconds,
    pickLimits,
    addPhotos,
    takeVoiceNote,
    ...video,
  };
}

export type MediaAdding = ReturnType<typeof useMediaAdding>;
