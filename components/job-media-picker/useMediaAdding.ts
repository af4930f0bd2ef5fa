import { useEffect, useRef, useState } from 'react';

import type { MediaKind, PickedMedia } from '@/constants/media-types';
import type { JobMediaUploads } from '@/hooks/useJobMediaUploads';
import type { RequestConfig } from '@/hooks/useRequestConfig';
import type { RecordedVoiceNote } from '@/hooks/useVoiceNoteRecorder';
import { deleteFile } from '@/platform/files';
import type { MediaPreparation } from '@/services/media-upload-queue';
import { loadImagePicker } from '@/utils/image-picker-loader';
import { voiceSecondsThatFit } from '@/utils/media-limits';
import { pickedFromAsset, preparePickedVideo, type MediaPickLimits } from '@/utils/picked-media';
import { resizePhotoForUpload } from '@/utils/resize-photo';

import { PHOTOS_LEFT_OUT_COPY, REQUEST_TOTAL_COPY, VOICE_STOPPED_AT_LIMIT_COPY } from './copy';

const PHOTO_QUALITY = 0.8;
/** A note this close to the longest length was ended by the recorder, not by the person. */
const STOPPED_BY_ITSELF_MS = 500;

const settingsCopy = (access: string) =>
  `Allow ${access} access for Dalvenora in your phone settings, then try again.`;

type MediaNotice = { kind: MediaKind; text: string; info: boolean };

type Options = {
  uploads: JobMediaUploads;
  limits: RequestConfig['jobMedia'];
  disabled: boolean;
};

/** How photos, videos and voice notes are picked or recorded, checked against the request's limits and queued. */
export function useMediaAdding({ uploads, limits, disabled }: Options) {
  const [notice, setNotice] = useState<MediaNotice | null>(null);
  const [isChoosingVideo, setChoosingVideo] = useState(false);
  /** Held for the in-app video recorder, which is shown as long. */
  const [capture, setCapture] = useState<MediaPreparation | null>(null);
  const endCurrent = useRef<() => void>(() => {});
  useEffect(() => () => endCurrent.current(), []);

  const { items } = uploads;
  const photoRoom = Math.max(0, limits.maxPhotos - count(items, 'photo'));
  const videoRoom = Math.max(0, limits.maxVideos - count(items, 'video'));
  const voiceMaxSeconds = voiceSecondsThatFit(limits.voiceMaxSeconds, limits.voiceMaxBytes);
  const pickLimits: MediaPickLimits = {
    photoMaxBytes: limits.photoMaxBytes,
    videoMaxSeconds: limits.videoMaxSeconds,
    videoMaxBytes: limits.videoMaxBytes,
    videoMimeTypes: limits.videoMimeTypes,
  };

  const showNotice = (kind: MediaKind, text: string, info = false) =>
    setNotice({ kind, text, info });

  /** Failed items count too: they are still there to be tried again. */
  function isOverTotal(size: number, extra = 0): boolean {
    if (limits.requestMaxTotalBytes === null) return false;
    const queued = items.reduce((sum, item) => sum + Math.max(0, item.size), 0);
    return queued + extra + size > limits.requestMaxTotalBytes;
  }

  /** Does one piece of adding while holding the queue's only preparation. */
  async function prepare(
    kind: 'photo' | 'video',
    work: (isCurrent: () => boolean, signal: AbortSignal) => Promise<void>,
  ): Promise<void> {
    const preparation = uploads.beginPreparation();
    if (!preparation) return;
    const cancel = new AbortController();
    const finish = () => {
      cancel.abort();
      preparation.finish();
    };
    endCurrent.current = finish;
    setNotice(null);
    await work(preparation.isCurrent, cancel.signal).catch(() => {
      if (preparation.isCurrent()) showNotice(kind, `The ${kind} could not be added. Try again.`);
    });
    finish();
  }

  async function addPhotos(source: 'camera' | 'library'): Promise<void> {
    if (disabled || photoRoom === 0) return;
    await prepare('photo', async (isCurrent) => {
      const picker = await loadImagePicker();
      const isCamera = source === 'camera';
      const isAllowed = isCamera
        ? await picker.requestCameraPermission()
        : await picker.requestLibraryPermission();
      if (!isCurrent()) return;
      if (!isAllowed) {
        showNotice('photo', settingsCopy(isCamera ? 'camera' : 'photo and video'));
        return;
      }
      const { assets } = isCamera
        ? await picker.launchCamera({ quality: PHOTO_QUALITY })
        : await picker.launchLibrary({
            mediaType: 'images',
            selectionLimit: photoRoom,
            quality: PHOTO_QUALITY,
          });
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
        } else if (isOverTotal(result.picked.size, addedBytes)) {
          problems.push(REQUEST_TOTAL_COPY);
        } else {
          addedBytes += result.picked.size;
          uploads.add(result.picked);
        }
      }
      if (problems[0]) showNotice('photo', problems[0]);
      else if (assets.length > photoRoom) showNotice('photo', PHOTOS_LEFT_OUT_COPY, true);
    });
  }

  async function chooseVideo(): Promise<void> {
    if (disabled || videoRoom === 0) return;
    await prepare('video', async (isCurrent, signal) => {
      setChoosingVideo(false);
      const picker = await loadImagePicker();
      const isAllowed = await picker.requestLibraryPermission();
      if (!isCurrent()) return;
      if (!isAllowed) {
        showNotice('video', settingsCopy('photo and video'));
        return;
      }
      const { assets } = await picker.launchLibrary({
        mediaType: 'videos',
        videoMaxSeconds: limits.videoMaxSeconds,
        quality: 1,
      });
      const [asset] = assets ?? [];
      if (!isCurrent() || !asset) return;
      const result = await preparePickedVideo(asset, pickLimits, signal);
      if (!isCurrent()) return;
      if (!result.ok) showNotice('video', result.message);
      else if (isOverTotal(result.picked.size)) showNotice('video', REQUEST_TOTAL_COPY);
      else uploads.add(result.picked);
    });
  }

  function recordVideo(): void {
    if (disabled || videoRoom === 0) return;
    const preparation = uploads.beginPreparation();
    if (!preparation) return;
    endCurrent.current = preparation.finish;
    setNotice(null);
    setChoosingVideo(false);
    setCapture(preparation);
  }

  function closeVideoRecorder(): void {
    capture?.finish();
    setCapture(null);
  }

  /** Answers whether the recording was taken; one that wasn't is the recorder's to delete. */
  function takeRecordedVideo(video: PickedMedia): boolean {
    if (!capture?.isCurrent()) return false;
    const refuse = (text: string) => {
      showNotice('video', text);
      closeVideoRecorder();
      return false;
    };
    if (disabled || videoRoom === 0)
      return refuse('A video cannot be added to this request right now.');
    const result = pickedFromAsset(
      {
        uri: video.previewUri,
        file: video.source.platform === 'web' ? video.source.blob : undefined,
        mimeType: video.mime,
        width: video.width,
        height: video.height,
        duration: video.durationMs,
        fileSize: video.size,
      },
      'video',
      pickLimits,
    );
    if (!result.ok) return refuse(result.message);
    if (isOverTotal(result.picked.size)) return refuse(REQUEST_TOTAL_COPY);
    uploads.add({ ...result.picked, releaseSource: video.releaseSource });
    closeVideoRecorder();
    return true;
  }

  function takeVoiceNote({ source, uri, mime, size, durationMs }: RecordedVoiceNote): void {
    const releaseSource = () => void deleteFile(uri).catch(() => {});
    const isTooLarge = size > limits.voiceMaxBytes;
    if (isTooLarge || isOverTotal(size)) {
      releaseSource();
      showNotice(
        'voice',
        isTooLarge
          ? 'This voice note is larger than allowed. Record a shorter one.'
          : REQUEST_TOTAL_COPY,
      );
      return;
    }
    uploads.add({ kind: 'voice', source, mime, size, durationMs, previewUri: uri, releaseSource });
    if (durationMs >= voiceMaxSeconds * 1000 - STOPPED_BY_ITSELF_MS)
      showNotice('voice', VOICE_STOPPED_AT_LIMIT_COPY, true);
    // What was wrong with the last try no longer holds.
    else if (notice?.kind === 'voice') setNotice(null);
  }

  return {
    notice,
    photoRoom,
    videoRoom,
    voiceMaxSeconds,
    pickLimits,
    addPhotos,
    isChoosingVideo: isChoosingVideo && videoRoom > 0,
    openVideoChoices(): void {
      setNotice(null);
      setChoosingVideo(true);
    },
    closeVideoChoices: () => setChoosingVideo(false),
    chooseVideo,
    recordVideo,
    capture,
    closeVideoRecorder,
    takeRecordedVideo,
    takeVoiceNote,
  };
}

const count = (items: JobMediaUploads['items'], kind: MediaKind) =>
  items.filter((item) => item.kind === kind).length;
