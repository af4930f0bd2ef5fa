import { createStore } from 'zustand';

import { fileSize } from '@/platform/files';
import { deleteGuestMediaBlob, type GuestMediaRecord } from '@/services/media/guest-media.service';
import { type HeldItem, pickedFromHeld } from '@/services/media/held-items';
import { createMediaLeftovers } from '@/services/media/media-leftovers';
import type { PickedMedia } from '@/services/media/media-types';
import { uploadPickedMedia, type UploadOptions } from '@/services/media/media-upload';
import { keepStagedFile, pickedFromRecord } from '@/services/media/staged-media';
import { uuidV4 } from '@/utils/uuid-v4';

const FAILED_COPY = 'This could not be added. Tap to try again.';

type MediaUploadStatus = 'staged' | 'queued' | 'uploading' | 'processing' | 'stored' | 'failed';

export type MediaUploadItem = PickedMedia & {
  localId: string;
  /** Sent with every try, so that the service goes on where it stopped. */
  clientUploadId: string;
  status: MediaUploadStatus;
  /** Known before the file is complete. */
  mediaId: string | null;
  chunksDone: number;
  totalChunks: number;
  /** From 0 to 1. */
  progress: number;
  /** The sentence of the last failure. */
  error: string | null;
};

/** Held while something is picked, checked or recorded; a queue gives out one at a time. */
export type MediaPreparation = {
  /** False once the queue has closed or the preparation has ended: late results are dropped then. */
  isCurrent: () => boolean;
  finish: () => void;
};

export type MediaQueueOptions = Pick<
  UploadOptions,
  'purpose' | 'conversationId' | 'backoffMs' | 'limits'
> & {
  /** Items wait for `flushStagedToServer`: the visitor hasn't signed in yet. */
  stagedMode?: boolean;
  /** What the form is known by when it is opened again: staged files and interrupted picks belong to it. */
  draftId?: string;
  /** Told the ids of the staged items, in their order, whenever one was added or removed. */
  onStagedIdsChange?: (localIds: string[]) => void;
};

type MediaQueueState = {
  items: readonly MediaUploadItem[];
  isPreparing: boolean;
  /** It ends only once somebody stops it. */
  isRecording: boolean;
};

export const isPendingUpload = ({ status }: MediaUploadItem): boolean =>
  status === 'queued' || status === 'uploading' || status === 'processing';

/** The uploads of one form, one after another in the order in which they were added. */
export function createMediaUploadQueue(startOptions: MediaQueueOptions) {
  let options = startOptions;
  const store = createStore<MediaQueueState>(() => ({
    items: [],
    isPreparing: false,
    isRecording: false,
  }));
  const items = () => store.getState().items;

  let isOpen = true;
  /** The form has gone away. */
  let isLeft = false;
  let preparation: MediaPreparation | null = null;
  let uploadingId: string | null = null;
  let running: Promise<unknown> = Promise.resolve();
  let flush: Promise<{ storedIds: string[]; failedCount: number }> | null = null;

  const leftovers = createMediaLeftovers();
  const removed = new Set<string>();

  const find = (localId: string) => items().find((item) => item.localId === localId);
  const isGone = (localId: string) => !isOpen || removed.has(localId);

  function publish(changes: Partial<MediaQueueState>): void {
    if (!isOpen) return;
    store.setState(changes);
    uploadNext();
  }

  function change(localId: string, changes: Partial<MediaUploadItem>): void {
    if (!find(localId)) return;
    publish({
      items: items().map((item) => (item.localId === localId ? { ...item, ...changes } : item)),
    });
  }

  function uploadNext(): void {
    if (!isOpen || options.stagedMode || uploadingId !== null || flush) return;
    const next = items().find(({ status }) => status === 'queued');
    if (next) running = upload(next);
  }

  /** Gives the media id if the item was stored and is still wanted. */
  async function upload(item: MediaUploadItem): Promise<string | null> {
    const { localId, clientUploadId } = item;
    uploadingId = localId;
    change(localId, { status: 'uploading', error: null });
    let stored: string | null = null;
    try {
      const mediaId = await uploadPickedMedia(item, clientUploadId, {
        purpose: options.purpose,
        conversationId: options.conversationId,
        backoffMs: options.backoffMs,
        limits: options.limits,
        isCancelled: () => isGone(localId),
        onMediaId: (id) => {
          leftovers.rememberUpload(localId, id);
          change(localId, { mediaId: id });
        },
        onStatus: (status) => change(localId, { status }),
        onProgress: (chunksDone, totalChunks) =>
          change(localId, {
            chunksDone,
            totalChunks,
            progress: totalChunks > 0 ? chunksDone / totalChunks : 0,
          }),
      });
      leftovers.rememberUpload(localId, mediaId);
      if (!isGone(localId)) {
        stored = mediaId;
        change(localId, { status: 'stored', mediaId, progress: 1, error: null });
        deleteGuestMediaBlob(localId).catch(() => {});
      }
    } catch (error) {
      const message = error instanceof Error ? error.message : '';
      change(localId, { status: 'failed', error: message || FAILED_COPY });
    }
    if (isGone(localId)) leftovers.deleteUpload(localId);
    // A failed item keeps its file for the next try.
    if (isGone(localId) || stored) leftovers.releaseFile(item);
    uploadingId = null;
    uploadNext();
    return stored;
  }

  async function uploadStaged(): Promise<{ storedIds: string[]; failedCount: number }> {
    // What is being uploaded already belongs to the request too.
    await running;
    const flushed = items();
    for (const { localId } of flushed) {
      const item = find(localId);
      if (item && item.status !== 'stored' && !isGone(localId)) await upload(item);
    }
    // Counted at the end: an item may be removed while others are being uploaded.
    const kept = flushed.flatMap(({ localId }) => find(localId) ?? []);
    const storedIds = kept.flatMap(({ status, mediaId }) =>
      status === 'stored' && mediaId ? [mediaId] : [],
    );
    return { storedIds, failedCount: kept.length - storedIds.length };
  }

  function remove(localId: string): void {
    const item = find(localId);
    if (!item) return;
    removed.add(localId);
    publish({ items: items().filter((other) => other !== item) });
    reportStaged();
    if (options.stagedMode || item.status === 'staged')
      deleteGuestMediaBlob(localId).catch(() => {});
    // The upload that is under way stops by itself and cleans up after it.
    if (localId === uploadingId) return;
    leftovers.deleteUpload(localId);
    leftovers.releaseFile(item);
  }

  function reportStaged(): void {
    if (!options.stagedMode) return;
    const staged = items().filter(({ status }) => status === 'staged');
    options.onStagedIdsChange?.(staged.map(({ localId }) => localId));
  }

  function newItem(picked: PickedMedia, localId: string, clientUploadId: string): MediaUploadItem {
    return {
      ...picked,
      localId,
      clientUploadId,
      status: options.stagedMode ? 'staged' : 'queued',
      mediaId: null,
      chunksDone: 0,
      totalChunks: 0,
      progress: 0,
      error: null,
    };
  }

  /** A request that is on its way takes its files along, also when its form is left meanwhile. */
  function endIfLeft(): void {
    if (!isLeft || flush) return;
    isOpen = false;
    preparation = null;
    leftovers.deleteAllUploads(uploadingId);
    for (const item of items()) if (item.localId !== uploadingId) leftovers.releaseFile(item);
  }

  return {
    store,
    configure(next: MediaQueueOptions): void {
      const hasSignedOut = next.stagedMode && !options.stagedMode;
      options = next;
      // What would wait for its turn now waits for the next sign-in.
      if (hasSignedOut)
        publish({
          items: items().map((item) =>
            item.status === 'queued' ? { ...item, status: 'staged' } : item,
          ),
        });
      uploadNext();
    },

    add(picked: PickedMedia): string {
      const item = newItem(picked, uuidV4(), uuidV4());
      publish({ items: [...items(), item] });
      reportStaged();
      const { draftId, stagedMode } = options;
      if (stagedMode && draftId) keepStagedFile(item.localId, draftId, picked);
      return item.localId;
    },
    remove,
    removeFailed(): void {
      for (const { localId, status } of items()) if (status === 'failed') remove(localId);
    },
    retry(localId: string): void {
      if (find(localId)?.status !== 'failed') return;
      change(localId, { status: options.stagedMode ? 'staged' : 'queued', error: null });
    },

    markSent: leftovers.markSent,
    markUnsent(ids: readonly string[], failure: unknown): void {
      leftovers.markUnsent(ids, failure);
      // A refusal that comes after the form has gone leaves nobody else to clean up.
      if (!isOpen) leftovers.deleteAllUploads(uploadingId);
    },

    beginPreparation(isRecording = false): MediaPreparation | null {
      if (!isOpen || preparation) return null;
      const mine: MediaPreparation = {
        isCurrent: () => isOpen && preparation === mine,
        finish: () => {
          if (preparation !== mine) return;
          preparation = null;
          publish({ isPreparing: false, isRecording: false });
        },
      };
      preparation = mine;
      publish({ isPreparing: true, isRecording });
      return mine;
    },
    hasPendingWork: () => preparation !== null || items().some(isPendingUpload),

    /** Uploads what was staged, and what failed before; one failure doesn't stop the others. */
    flushStagedToServer(): Promise<{ storedIds: string[]; failedCount: number }> {
      flush ??= uploadStaged().finally(() => {
        flush = null;
        uploadNext();
        // Once the request has been told what is its own.
        setTimeout(endIfLeft, 0);
      });
      return flush;
    },
    /** Puts back the files that a browser kept for a visitor's draft. */
    hydrateStaged(records: readonly GuestMediaRecord[]): void {
      const added = records
        .filter(({ localMediaId }) => !removed.has(localMediaId) && !find(localMediaId))
        .map((record) => ({
          ...newItem(pickedFromRecord(record), record.localMediaId, record.localMediaId),
          status: 'staged' as const,
        }));
      if (added.length > 0) publish({ items: [...items(), ...added] });
    },
    /** Puts back what stood here when Android ended the app. What is up already isn't sent anew: it has the same id. */
    restore(held: readonly HeldItem[]): void {
      const back = held.flatMap((one) => {
        const item = newItem(pickedFromHeld(one), one.localId, one.clientUploadId);
        if (find(one.localId)) return [];
        if (fileSize(one.previewUri) !== null) return item;
        // The file of a video or a voice note goes once it is up.
        if (one.kind === 'photo' || one.status !== 'stored' || !one.mediaId) return [];
        leftovers.rememberUpload(one.localId, one.mediaId);
        return { ...item, status: 'stored' as const, mediaId: one.mediaId, progress: 1 };
      });
      if (back.length > 0) publish({ items: [...back, ...items()] });
      reportStaged();
    },

    /** Signing out: what the account has uploaded and not sent goes while its session can still delete it. */
    async leaveAccount(): Promise<void> {
      // A request that is on its way takes its files along; it says so right after the upload.
      await flush;
      await new Promise((resolve) => setTimeout(resolve, 0));
      for (const { localId, status } of items()) if (status !== 'staged') remove(localId);
      await running;
      await leftovers.deletionsSettled();
    },

    open(): void {
      isOpen = true;
      isLeft = false;
      uploadNext();
    },
    /** The form goes away: whatever it didn't send is deleted. */
    close(): void {
      isLeft = true;
      endIfLeft();
    },
  };
}
