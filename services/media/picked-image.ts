import { cacheDirectory, deleteFile, fileSize } from '@/platform/files';
import { appendFile } from '@/platform/http';
import { UPLOAD_TIMEOUT_MS } from '@/services/http/api-client.service';
import { resolveMime } from '@/services/media/media-mime';
import { forgetInterruptedPicks } from '@/services/media/image-picker-loader';

const EXTENSIONS: Readonly<Record<string, string>> = {
  'image/jpeg': 'jpg',
  'image/png': 'png',
  'image/webp': 'webp',
};

const inferMimeFromUri = (uri: string): string => resolveMime('photo', null, uri) ?? 'image/jpeg';

/** Adds one image file to a form and tells the type under which it goes. */
export async function appendImageToFormData(
  form: FormData,
  field: string,
  uri: string,
  baseName: string,
  mime?: string,
  browserFile?: Blob,
): Promise<string> {
  const type = mime ?? inferMimeFromUri(uri);
  const name = `${baseName}.${EXTENSIONS[type] ?? 'jpg'}`;
  await appendFile(form, field, { uri, name, type, blob: browserFile });
  return type;
}

/** What a weak mobile connection carries. */
const SLOWEST_BYTES_PER_SECOND = 10_000;

/** How long pictures may take to go up, by their size. */
export function uploadTimeMs(...uris: readonly string[]): number {
  const bytes = uris.reduce((sum, uri) => sum + (fileSize(uri) ?? 0), 0);
  return Math.max(UPLOAD_TIMEOUT_MS, (bytes / SLOWEST_BYTES_PER_SECOND) * 1000);
}

/** Links to files that a browser holds in memory. The phone reads picked files from its own storage. */
const rememberedLinks = new Set<string>();

export function rememberPickedFile(uri: string, file?: Blob | null): void {
  if (file) rememberedLinks.add(uri);
}

/** The files of photos that went up, by what the service knows them by: a link or an id. */
const sentPhotos = new Map<string, string>();

export function rememberSentPhoto(knownBy: string | null | undefined, uri: string): void {
  if (knownBy) sentPhotos.set(knownBy, uri);
}

export const sentPhotoFile = (knownBy: string): string | undefined => sentPhotos.get(knownBy);

/** The next person at this phone or browser must not find the last one's pictures. */
export function forgetPickedFiles(): void {
  forgetInterruptedPicks();
  // Only the app's own copies: the others belong to the phone's library.
  const cache = cacheDirectory();
  const copies = [...sentPhotos.values()].filter((file) => cache && file.startsWith(cache));
  for (const file of [...rememberedLinks, ...copies]) deleteFile(file).catch(() => {});
  sentPhotos.clear();
  rememberedLinks.clear();
}
