import type { MediaUploadItem } from '@/services/media/media-upload-queue';

export const PHOTOS_FULL_COPY =
  "That's the most photos for one request. Remove one to add another.";
export const VIDEOS_FULL_COPY =
  "That's the most videos for one request. Remove one to add another.";
export const PHOTOS_LEFT_OUT_COPY =
  "That's the most photos for one request. The extra photos were left out.";
export const REQUEST_TOTAL_COPY =
  "That's too much for one request. Remove a photo or video, then try again.";
export const VOICE_STOPPED_AT_LIMIT_COPY = 'Recording stopped. Your voice note is saved.';

export function statusText({ status, error, progress }: MediaUploadItem): string {
  switch (status) {
    case 'staged':
      return error ?? 'Ready to send';
    case 'queued':
      return 'Waiting to add';
    case 'uploading':
      return `Adding, ${Math.round(progress * 100)}%`;
    case 'processing':
      return 'Checking';
    case 'stored':
      return 'Added';
    case 'failed':
      return error ?? "Didn't go through. Try again or remove it.";
    default:
      return '';
  }
}

export const settingsCopy = (access: string) =>
  `Allow ${access} access for Dalvenora in your phone settings, then try again.`;
