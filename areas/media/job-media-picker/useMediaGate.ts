import { useEffect, useRef, useState } from 'react';

import type { JobMediaUploads } from '@/areas/media/useJobMediaUploads';
import type { RequestConfig } from '@/hooks/useRequestConfig';
import type { MediaKind } from '@/services/media/media-types';
import type { MediaPreparation } from '@/services/media/media-upload-queue';
import type { MediaPickLimits } from '@/services/media/picked-media';

export type MediaAddingOptions = {
  uploads: JobMediaUploads;
  limits: RequestConfig['jobMedia'];
  disabled: boolean;
};

type MediaNotice = { kind: MediaKind; text: string; info: boolean };

/** What every way to add media goes through: the request's limits, the one notice and the queue's only preparation. */
export function useMediaGate({ uploads, limits, disabled }: MediaAddingOptions) {
  const [notice, setNotice] = useState<MediaNotice | null>(null);
  const endCurrent = useRef<() => void>(() => {});
  useEffect(() => () => endCurrent.current(), []);

  const { items } = uploads;
  const roomFor = (kind: MediaKind, most: number) =>
    Math.max(0, most - items.filter((item) => item.kind === kind).length);
  const pickLimits: MediaPickLimits = {
    photoMaxBytes: limits.photoMaxBytes,
    videoMaxSeconds: limits.videoMaxSeconds,
    videoMaxBytes: limits.videoMaxBytes,
    videoMimeTypes: limits.videoMimeTypes,
  };

  const showNotice = (kind: MediaKind, text: string, info = false) =>
    setNotice({ kind, text, info });

  /** `justAdded`: bytes that the queue's items don't show yet. Failed items count: they can still be tried again. */
  function isOverTotal(size: number, justAdded = 0): boolean {
    if (limits.requestMaxTotalBytes === null) return false;
    const queued = items.reduce((sum, item) => sum + Math.max(0, item.size), 0);
    return queued + justAdded + size > limits.requestMaxTotalBytes;
  }

  /** Takes the queue's only preparation; it ends with the screen at the latest. */
  function begin(onEnd?: () => void): MediaPreparation | null {
    const preparation = uploads.beginPreparation();
    if (!preparation) return null;
    const finish = () => {
      onEnd?.();
      preparation.finish();
    };
    endCurrent.current = finish;
    setNotice(null);
    return { isCurrent: preparation.isCurrent, finish };
  }

  /** Does one piece of adding while holding the preparation. */
  async function prepare(
    kind: 'photo' | 'video',
    work: (isCurrent: () => boolean, signal: AbortSignal) => Promise<void>,
  ): Promise<void> {
    const cancel = new AbortController();
    const preparation = begin(() => cancel.abort());
    if (!preparation) return;
    await work(preparation.isCurrent, cancel.signal).catch(() => {
      if (preparation.isCurrent()) showNotice(kind, `The ${kind} could not be added. Try again.`);
    });
    preparation.finish();
  }

  return {
    formId: uploads.draftId,
    items,
    restore: uploads.restore,
    disabled,
    limits,
    pickLimits,
    photoRoom: roomFor('photo', limits.maxPhotos),
    videoRoom: roomFor('video', limits.maxVideos),
    add: uploads.add,
    isOverTotal,
    begin,
    prepare,
    notice,
    showNotice,
    clearNotice: () => setNotice(null),
  };
}

export type MediaGate = ReturnType<typeof useMediaGate>;
