import { saveGuestMediaBlob, type GuestMediaRecord } from '@/services/media/guest-media.service';
import type { PickedMedia } from '@/services/media/media-types';

/** Keeps a file that a visitor picked in a browser, which would forget it otherwise, with the visitor's draft. */
export function keepStagedFile(localMediaId: string, draftId: string, picked: PickedMedia): void {
  if (picked.source.platform !== 'web') return;
  const { kind, mime, durationMs, width, height, name } = picked;
  const file = { kind, mime, durationMs, width, height, name, blob: picked.source.blob };
  saveGuestMediaBlob({ ...file, localMediaId, draftId, createdAt: Date.now() }).catch(() => {});
}

export function pickedFromRecord(record: GuestMediaRecord): PickedMedia {
  const { kind, mime, durationMs, width, height, name, blob } = record;
  return {
    kind,
    mime,
    durationMs,
    width,
    height,
    name,
    source: { platform: 'web', blob },
    size: blob.size,
    previewUri: URL.createObjectURL(blob),
  };
}
