import { useEffect, useLayoutEffect, useState } from 'react';
import { useStore } from 'zustand';

import {
  createMediaUploadQueue,
  isPendingUpload,
  type MediaQueueOptions,
} from '@/services/media/media-upload-queue';
import { addBeforeSignOutTask } from '@/services/session/sign-out-tasks.service';

/** The upload queue of one form. It closes with the screen, and deletes then what the form didn't send. */
export function useJobMediaUploads(options: MediaQueueOptions) {
  const [queue] = useState(() => createMediaUploadQueue(options));
  useLayoutEffect(() => queue.configure(options));
  useEffect(() => {
    queue.open();
    return queue.close;
  }, [queue]);
  useEffect(() => addBeforeSignOutTask(queue.leaveAccount), [queue]);

  const { items, isPreparing, isRecording } = useStore(queue.store);
  return {
    draftId: options.draftId,
    items,
    isPreparing,
    isRecording,
    isUploading: isPreparing || items.some(isPendingUpload),
    hasFailed: items.some(({ status }) => status === 'failed'),
    storedIds: items.flatMap(({ status, mediaId }) =>
      status === 'stored' && mediaId ? [mediaId] : [],
    ),
    add: queue.add,
    remove: queue.remove,
    retry: queue.retry,
    removeFailed: queue.removeFailed,
    markSent: queue.markSent,
    markUnsent: queue.markUnsent,
    beginPreparation: queue.beginPreparation,
    hasPendingWork: queue.hasPendingWork,
    flushStagedToServer: queue.flushStagedToServer,
    hydrateStaged: queue.hydrateStaged,
    restore: queue.restore,
  };
}

export type JobMediaUploads = ReturnType<typeof useJobMediaUploads>;
