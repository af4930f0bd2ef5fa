import { deleteFile } from '@/platform/files';
import { appendFile } from '@/platform/http';

const EXTENSIONS: Readonly<Record<string, string>> = {
  'image/jpeg': 'jpg',
  'image/png': 'png',
  'image/webp': 'webp',
};

function inferMimeFromUri(uri: string, fallback = 'image/jpeg'): string {
  const path = (uri.split('?')[0] ?? '').toLowerCase();
  if (path.endsWith('.png')) return 'image/png';
  if (path.endsWith('.webp')) return 'image/webp';
  return /\.jpe?g$/.test(path) ? 'image/jpeg' : fallback;
}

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

/** Links to files that a browser holds in memory. The phone reads picked files from its own storage. */
const rememberedLinks = new Set<string>();

export function rememberPickedFile(uri: string, file?: Blob | null): void {
  if (file) rememberedLinks.add(uri);
}

/** The next person at this browser must not find the last one's pictures. */
export function forgetPickedFiles(): void {
  for (const link of rememberedLinks) deleteFile(link).catch(() => {});
  rememberedLinks.clear();
}
