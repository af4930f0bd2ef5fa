import { isLostAnswer } from '@/services/http/lost-answer';
import { removeUpload } from '@/services/media/job-media.service';
import { getTabAccountId } from '@/services/storage/secure-storage';

/** Clears away what a form picked and uploaded but didn't send. Each thing goes once: the service may not know it the second time. */
export function createMediaLeftovers() {
  /** The uploads that the service knows, by the local ids of their items. */
  const mediaIds = new Map<string, string>();
  /** The account that each upload belongs to: nobody else can delete it. */
  const owners = new Map<string, string | null>();
  const sentMedia = new Set<string>();
  const deletedMedia = new Set<string>();
  const releasedFiles = new Set<string>();
  let deletions: Promise<unknown> = Promise.resolve();

  function deleteUpload(localId: string): void {
    const mediaId = mediaIds.get(localId);
    if (!mediaId || sentMedia.has(mediaId) || deletedMedia.has(mediaId)) return;
    deletedMedia.add(mediaId);
    if (owners.get(mediaId) === getTabAccountId())
      deletions = Promise.allSettled([deletions, removeUpload(mediaId)]);
  }

  return {
    /** Said as soon as the service has named an item's upload: from then on there is something to delete. */
    rememberUpload(localId: string, mediaId: string): void {
      mediaIds.set(localId, mediaId);
      if (!owners.has(mediaId)) owners.set(mediaId, getTabAccountId());
    },
    deleteUpload,
    deletionsSettled: () => deletions,
    deleteAllUploads(except: string | null): void {
      for (const localId of mediaIds.keys()) if (localId !== except) deleteUpload(localId);
    },
    releaseFile({ localId, releaseSource }: { localId: string; releaseSource?: () => void }): void {
      if (releasedFiles.has(localId)) return;
      releasedFiles.add(localId);
      try {
        releaseSource?.();
      } catch {
        // The file stays in the cache, which the phone empties by itself.
      }
    },

    /** Said just before media go out with a request or a message: from then on they aren't ours to delete. */
    markSent(ids: readonly string[]): void {
      for (const id of ids) sentMedia.add(id);
    },
    /**
     * Said with the failure when that send didn't succeed. Only a refusal gives the media back to the form: without an
     * answer the request may exist, and its photos with it.
     */
    markUnsent(ids: readonly string[], failure: unknown): void {
      if (!isLostAnswer(failure)) for (const id of ids) sentMedia.delete(id);
    },
  };
}
