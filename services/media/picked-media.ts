import { cacheDirectory, deleteFile, fileSize } from '@/platform/files';
import type { PickerAsset } from '@/platform/photo-picker';
import { normaliseVideoDurationMs } from '@/services/media/image-picker-loader';
import { mediaErrorCopy } from '@/services/media/media-errors';
import { formatLimitDuration, formatMediaMegabytes } from '@/services/media/media-limits';
import { resolveMime } from '@/services/media/media-mime';
import type { PickedMedia } from '@/services/media/media-types';

/** Recorders run a little over; a video may be this much longer than its limit. */
const VIDEO_DURATION_TOLERANCE_MS = 500;
const VIDEO_LENGTH_UNREADABLE_COPY =
  'We could not read how long this video is. Choose another video.';

export type MediaPickLimits = {
  photoMaxBytes: number;
  videoMaxSeconds: number;
  videoMaxBytes: number;
  videoMimeTypes?: readonly string[];
};

/** The checked item, or one sentence for the user. */
export type MediaPickResult = { ok: true; picked: PickedMedia } | { ok: false; message: string };

/**
 * In bytes; null for a file that is empty or can't be read. The picker tells the size where the photo came from: of one that
 * lies in the cloud, nothing may have arrived.
 */
const pickedSize = ({ uri, file, fileSize: told }: PickerAsset): number | null =>
  aboveZero(file?.size ?? fileSize(uri) ?? told);

const refuse = (message: string): MediaPickResult => ({ ok: false, message });

const aboveZero = (value: number | null | undefined) => (value && value > 0 ? value : null);

/** Several files may be refused for the same reason. */
export const eachReason = (refusals: readonly string[]): string => [...new Set(refusals)].join(' ');

/** Why a file can't go up for its size; null where it can. */
export function sizeRefusal(
  asset: PickerAsset,
  kind: 'photo' | 'video',
  maxBytes = Infinity,
): string | null {
  const size = pickedSize(asset);
  if (!size) return mediaErrorCopy({ status: 0, code: 'malformed' }, kind);
  if (size <= maxBytes) return null;
  const [actual, limit] = [size, maxBytes].map(formatMediaMegabytes);
  return kind === 'video'
    ? `This video is ${actual}. Trim it to ${limit} or less, then add it again.`
    : `This photo is ${actual}. The limit is ${limit}. Choose a smaller one.`;
}

export function pickedFromAsset(
  asset: PickerAsset,
  kind: 'photo' | 'video',
  limits: MediaPickLimits,
): MediaPickResult {
  const isVideo = kind === 'video';
  const { uri, file } = asset;

  const mime = resolveMime(
    kind,
    asset.mimeType,
    asset.fileName || uri,
    isVideo ? limits.videoMimeTypes : undefined,
  );
  if (!mime) return refuse(mediaErrorCopy({ status: 0, code: 'unsupported_type' }, kind, limits));

  const refusal = sizeRefusal(asset, kind, isVideo ? limits.videoMaxBytes : limits.photoMaxBytes);
  if (refusal) return refuse(refusal);

  const durationMs = isVideo ? normaliseVideoDurationMs(asset.duration, 'android') : null;
  if (isVideo && durationMs === null) return refuse(VIDEO_LENGTH_UNREADABLE_COPY);
  if (durationMs && durationMs > limits.videoMaxSeconds * 1000 + VIDEO_DURATION_TOLERANCE_MS) {
    const [actual, limit] = [durationMs / 1000, limits.videoMaxSeconds].map(formatLimitDuration);
    return refuse(`This video is ${actual}. Trim it to ${limit}, then add it again.`);
  }

  const [width, height] = [aboveZero(asset.width), aboveZero(asset.height)];
  return {
    ok: true,
    picked: {
      kind,
      source: file ? { platform: 'web', blob: file } : { platform: 'native', uri },
      mime,
      size: pickedSize(asset) ?? 0,
      previewUri: uri,
      ...(durationMs ? { durationMs } : {}),
      ...(width ? { width: Math.round(width) } : {}),
      ...(height ? { height: Math.round(height) } : {}),
      ...(asset.fileName ? { name: asset.fileName } : {}),
    },
  };
}

/** The phone hands over a copy of each picked video, which can be large. Only files of the app's own cache are deleted. */
export function discardPickedCopy(uri: string): void {
  const cache = cacheDirectory();
  if (cache && uri.startsWith(cache)) deleteFile(uri).catch(() => {});
}

/** A picked video, checked. The picker has read its length already; the signal is for sources that must be probed. */
export async function preparePickedVideo(
  asset: PickerAsset,
  limits: MediaPickLimits,
  _abortSignal?: AbortSignal,
): Promise<MediaPickResult> {
  return pickedFromAsset(asset, 'video', limits);
}
