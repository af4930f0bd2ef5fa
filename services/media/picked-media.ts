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

/** In bytes; null for a file that can't be read. */
export const pickedSize = ({ uri, file, fileSize: told }: PickerAsset): number | null =>
  aboveZero(file?.size ?? fileSize(uri)) ?? aboveZero(told);

const refuse = (message: string): MediaPickResult => ({ ok: false, message });

const aboveZero = (value: number | null | undefined) => (value && value > 0 ? value : null);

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
  const refuseAs = (code: string) => refuse(mediaErrorCopy({ status: 0, code }, kind, limits));
  if (!mime) return refuseAs('unsupported_type');

  const size = pickedSize(asset);
  if (!size) return refuseAs('malformed');

  const maxBytes = isVideo ? limits.videoMaxBytes : limits.photoMaxBytes;
  if (size > maxBytes) {
    const [actual, limit] = [formatMediaMegabytes(size), formatMediaMegabytes(maxBytes)];
    return refuse(
      isVideo
        ? `This video is ${actual}. Trim it to ${limit} or less, then add it again.`
        : `This photo is ${actual}. The limit is ${limit}. Choose a smaller one.`,
    );
  }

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
      size,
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
