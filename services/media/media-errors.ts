import { entryOf } from '@/utils/code-words';
import { REQUEST_LIMITS } from '@/constants/request-limits';
import { ApiError } from '@/services/http/api-client.service';
import { formatLimitDuration } from '@/services/media/media-limits';
import { unsupportedVideoTypeCopy } from '@/services/media/media-mime';
import type { MediaKind } from '@/services/media/media-types';

export type MediaErrorInfo = {
  /** 0 when the service gave no answer. */
  status: number;
  code: string | null;
  /** The chunk that the service wants next, where its refusal says so. */
  nextIndex: number | null;
  message: string | null;
};

/** What the sentences about limits name; the app's own defaults stand in for what is left out. */
export type MediaWordingLimits = {
  videoMaxSeconds?: number;
  voiceMaxSeconds?: number;
  videoMimeTypes?: readonly string[];
};

const textOf = (value: unknown) => (typeof value === 'string' ? value : null);

export function apiErrorInfo(error: unknown): MediaErrorInfo {
  if (!(error instanceof ApiError))
    return { status: 0, code: null, nextIndex: null, message: null };
  const { code, message, nextIndex } = error.body?.error ?? {};
  const isIndex = typeof nextIndex === 'number' && Number.isInteger(nextIndex) && nextIndex >= 0;
  return {
    status: error.status,
    code: textOf(code),
    nextIndex: isIndex ? nextIndex : null,
    message: textOf(message),
  };
}

/** Whether the same call may succeed a moment later. */
export function isRetryableStatus(status: number): boolean {
  return status === 0 || status === 408 || status === 429 || status >= 500;
}

export function describeMediaError(
  error: unknown,
  kind?: MediaKind | null,
  limits?: MediaWordingLimits,
): string {
  return mediaErrorCopy(apiErrorInfo(error), kind, limits, error);
}

type Words = { kind: MediaKind | null; noun: string; code: string; limits: MediaWordingLimits };
type Sentence = string | ((words: Words) => string);

const UNSUPPORTED: Sentence = ({ kind, limits }) => {
  if (kind === 'photo') return 'This photo type is not supported. Choose a JPG, PNG or WebP photo.';
  if (kind === 'video') return unsupportedVideoTypeCopy(limits.videoMimeTypes);
  return kind === 'voice'
    ? 'This recording type is not supported. Record the voice note again in the app.'
    : 'This type is not supported. Please choose another photo or video.';
};

const TOO_LARGE: Sentence = ({ kind, noun }) =>
  kind === 'video'
    ? 'This video is larger than allowed. Trim it, then add it again.'
    : `This ${noun} is larger than allowed. Choose a smaller one.`;

const TOO_LONG: Sentence = ({ kind, code, limits }) =>
  kind === 'video' || (!kind && code === 'too_long')
    ? `This video is longer than ${formatLimitDuration(limits.videoMaxSeconds ?? REQUEST_LIMITS.videoMaxSeconds)}. Trim it, then add it again.`
    : `Voice notes can be up to ${formatLimitDuration(limits.voiceMaxSeconds ?? REQUEST_LIMITS.voiceMaxSeconds)}. Record a shorter one.`;

const NO_DURATION: Sentence = ({ kind, noun }) =>
  `We could not read how long this ${noun} is. ${kind === 'video' ? 'Try another video.' : 'Record it again in the app.'}`;

const UNREADABLE: Sentence = ({ noun }) => `This ${noun} could not be read. Choose another one.`;
const NOT_SAVED: Sentence = ({ noun }) => `This ${noun} did not save. Remove it and add it again.`;
const INTERRUPTED: Sentence = ({ noun }) =>
  `Adding this ${noun} was interrupted. Tap to try again.`;

/** Lower-case codes come from uploads, the others from sending what the media were made for. */
const BY_CODE: Readonly<Record<string, Sentence>> = {
  type_not_allowed: UNSUPPORTED,
  unsupported_type: UNSUPPORTED,
  too_large: TOO_LARGE,
  chunk_too_large: TOO_LARGE,
  too_long: TOO_LONG,
  VOICE_TOO_LONG: TOO_LONG,
  duration_required: NO_DURATION,
  duration_unreadable: NO_DURATION,
  codec_not_supported: ({ kind, noun }) =>
    `This ${noun} format cannot be played on other phones. ${kind === 'video' ? 'Choose another video.' : 'Record it again in the app.'}`,
  location_not_removable:
    'This video carries location data we could not remove, so it was not added. Choose another video.',
  malformed: UNREADABLE,
  photo_malformed: UNREADABLE,
  kind_mismatch: UNREADABLE,
  job_media_quota:
    'Too many photos and videos are still being added. Wait for them to finish, or remove some.',
  job_media_daily_limit:
    'You have added as much as allowed for one day. Please try again tomorrow, or choose a smaller photo or video.',
  job_media_storage_full:
    'Adding photos and videos is paused for a moment. Please try again later.',
  upload_removed: NOT_SAVED,
  not_found: NOT_SAVED,
  client_upload_id_reused: ({ noun }) =>
    `Something went wrong with this ${noun}. Remove it and add it again.`,
  chunk_out_of_order: INTERRUPTED,
  chunk_length_mismatch: INTERRUPTED,
  upload_incomplete: INTERRUPTED,
  not_uploading: INTERRUPTED,
  THREAD_READ_ONLY: 'This conversation is closed. You can still read it, but not send to it.',
  THREAD_NOT_FOUND: 'This conversation is no longer available.',
  MEDIA_INVALID: ({ noun }) =>
    `This ${noun} could not be sent here. Try again, or choose another one.`,
  JOB_MEDIA_UNAVAILABLE:
    'One of your photos, videos or voice notes is no longer available. Remove it and add it again.',
  JOB_MEDIA_LIMIT:
    'This request has more photos, videos or voice notes than allowed. Remove some, then send again.',
  JOB_MEDIA_TOTAL_LIMIT:
    "That's too much for one request. Remove a photo or video, then send again.",
  JOB_MEDIA_NOT_READY:
    'One of your photos, videos or voice notes is still being checked. Wait a moment, then send again.',
  JOB_MEDIA_ALREADY_USED:
    'One of your photos, videos or voice notes was already sent with another request. Remove it and add it again.',
};

const NOUNS: Readonly<Record<MediaKind, string>> = {
  photo: 'photo',
  video: 'video',
  voice: 'voice note',
};

/** One plain sentence for a failure: by its code, else by the answer's status. */
export function mediaErrorCopy(
  { status, code }: Pick<MediaErrorInfo, 'status' | 'code'>,
  kind: MediaKind | null = null,
  limits: MediaWordingLimits = {},
  failure?: unknown,
): string {
  const noun = kind ? NOUNS[kind] : 'photo, video or voice note';
  const sentence = entryOf(BY_CODE, code);
  if (typeof sentence === 'string') return sentence;
  if (sentence) return sentence({ kind, noun, code: code ?? '', limits });

  if (status === 0 && failure)
    return `This ${noun} is waiting for a connection. Check your internet, then tap to try again.`;
  if (status === 429) return 'Too many at once. Wait a moment, then tap to try again.';
  if (status >= 500) return `This ${noun} could not be added just now. Tap to try again.`;
  return `This ${noun} could not be added. Tap to try again.`;
}
