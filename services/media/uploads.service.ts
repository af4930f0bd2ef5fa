import { fileSize } from '@/platform/files';
import { appendFile } from '@/platform/http';
import { platformConfig } from '@/services/config/platform-config';
import { apiClient } from '@/services/http/api-client.service';
import { answerData, answerList } from '@/services/http/service-answer';
import { fileExtension, resolveMime } from '@/services/media/media-mime';
import { mediaUrl } from '@/services/media/job-media.service';
import {
  appendImageToFormData,
  rememberSentPhoto,
  uploadTimeMs,
} from '@/services/media/picked-image';
import { MINUTE_MS } from '@/utils/manila-clock';

/** A video of 30 MB takes minutes on mobile data, and on a weak connection this is all that it carries. */
const VIDEO_LEAST_TIME_MS = 5 * MINUTE_MS;
const VIDEO_BYTES_PER_SECOND = 20_000;

export type UploadContext =
  'onboarding' | 'portfolio' | 'dispute' | 'review' | 'change-order' | 'general';

export type UploadedFile = { url: string };

const VIDEO_EXTENSIONS: Readonly<Record<string, string>> = {
  'video/mp4': 'mp4',
  'video/quicktime': 'mov',
  'video/webm': 'webm',
};

/**
 * Uploads photos in one form and gives their links, in the same order. An upload whose caller has moved on fails, even
 * when it reached the service.
 */
export async function uploadImages(
  uris: readonly string[],
  context: UploadContext,
  isCurrent?: () => boolean,
): Promise<UploadedFile[]> {
  const assertCurrent = () => {
    if (isCurrent && !isCurrent())
      throw new Error('Upload canceled because your application session changed.');
  };

  assertCurrent();
  if (uris.length === 0) return [];
  const maximum = platformConfig.maxImagesPerBooking;
  if (uris.length > maximum) throw new Error(`Too many images. Maximum: ${maximum}`);

  const form = new FormData();
  form.append('context', context);
  for (const uri of uris) {
    const type = resolveMime('photo', null, uri);
    if (!type)
      throw new Error(
        `Unsupported image type ".${fileExtension(uri)}". Allowed: jpg, jpeg, png, webp.`,
      );
    await appendImageToFormData(form, 'files', uri, 'photo', type);
    assertCurrent();
  }

  const timeoutMs = uploadTimeMs(...uris);
  const response = await apiClient.post('/api/v1/uploads', form, { timeoutMs });
  assertCurrent();
  const files = answerList<UploadedFile>(response);
  files.forEach(({ url }, index) => rememberSentPhoto(mediaUrl(url), uris[index] ?? ''));
  return files;
}

export async function uploadAvatar(uri: string): Promise<{ avatarUrl?: string | null }> {
  const form = new FormData();
  await appendImageToFormData(form, 'avatar', uri, 'avatar', 'image/jpeg');
  const stored = answerData<{ avatarUrl?: string | null }>(
    await apiClient.post('/api/v1/account/avatar', form),
  );
  rememberSentPhoto(stored.avatarUrl, uri);
  return stored;
}

export async function deleteAvatar(): Promise<void> {
  await apiClient.delete('/api/v1/account/avatar');
}

export async function uploadPortfolioVideo(
  uri: string,
  mime = 'video/mp4',
): Promise<{ url?: string | null }> {
  const type = Object.hasOwn(VIDEO_EXTENSIONS, mime) ? mime : 'video/mp4';
  const form = new FormData();
  await appendFile(form, 'video', { uri, name: `work-video.${VIDEO_EXTENSIONS[type]}`, type });
  const bySizeMs = ((fileSize(uri) ?? 0) / VIDEO_BYTES_PER_SECOND) * 1000;
  return answerData(
    await apiClient.post('/api/v1/uploads/portfolio-video', form, {
      timeoutMs: Math.max(VIDEO_LEAST_TIME_MS, bySizeMs),
      renewsOldToken: true,
    }),
  );
}
