import { REQUEST_LIMITS } from './request-limits';
import { Refusal } from './routes';
import type { World } from './world';

type MediaKind = 'photo' | 'video' | 'voice';

export const ACCEPTED_TYPES: Record<MediaKind, string[]> = {
  photo: ['image/jpeg', 'image/png', 'image/webp'],
  video: ['video/mp4', 'video/quicktime', 'video/3gpp', 'video/webm'],
  voice: ['audio/mp4', 'audio/3gpp', 'audio/webm', 'audio/ogg'],
};

const MOST: Record<MediaKind, number> = {
  photo: REQUEST_LIMITS.jobMedia.maxPhotos,
  video: REQUEST_LIMITS.jobMedia.maxVideos,
  voice: 1,
};

export interface MediaRecord {
  id: string;
  accountId: string;
  clientUploadId: string;
  purpose: string;
  conversationId: string | null;
  kind: MediaKind;
  mime: string;
  totalBytes: number;
  chunkBytes: number;
  /** The pieces that arrived, in order. */
  chunks: Buffer[];
  durationMs: number | null;
  status: 'uploading' | 'stored' | 'attached';
}

export const bytesOf = (media: MediaRecord): Buffer => Buffer.concat(media.chunks);

/** A path on the service; the random id is what keeps strangers out, as a signed link does. */
export const urlOf = ({ id }: MediaRecord): string => `/api/v1/job-media/${id}/file`;

export const itemOf = (media: MediaRecord) => ({
  id: media.id,
  kind: media.kind,
  url: urlOf(media),
  ...(media.durationMs === null ? {} : { durationMs: media.durationMs }),
  expiresAt: null,
});

/** Ties uploads to what they were made for. All of them, or none. */
export function attachMedia(world: World, accountId: string, ids: string[]): MediaRecord[] {
  const found = ids.map((id) => {
    const media = world.media.get(id);
    if (media?.accountId !== accountId || media.status === 'uploading') {
      throw new Refusal(
        422,
        'JOB_MEDIA_NOT_READY',
        'A photo or video did not save. Remove it and add it again.',
      );
    }
    return media;
  });
  const isTooMuch = ({ kind }: MediaRecord) =>
    found.filter((media) => media.kind === kind).length > MOST[kind];
  if (found.some(isTooMuch)) {
    throw new Refusal(422, 'JOB_MEDIA_LIMIT', 'This is more than one request may carry.');
  }
  const totalBytes = found.reduce((sum, media) => sum + media.totalBytes, 0);
  if (totalBytes > REQUEST_LIMITS.jobMedia.requestMaxTotalBytes) {
    throw new Refusal(422, 'JOB_MEDIA_TOTAL_LIMIT', 'These files are too large for one request.');
  }
  for (const media of found) media.status = 'attached';
  return found;
}
