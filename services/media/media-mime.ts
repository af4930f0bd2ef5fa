import {
  ACCEPTED_MIME,
  DEFAULT_VIDEO_MIME_TYPES,
  type MediaKind,
} from '@/services/media/media-types';

const BY_EXTENSION: Readonly<Record<string, string>> = {
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  png: 'image/png',
  webp: 'image/webp',
  mp4: 'video/mp4',
  mov: 'video/quicktime',
  '3gp': 'video/3gpp',
  m4a: 'audio/mp4',
  aac: 'audio/mp4',
  webm: 'audio/webm',
  ogg: 'audio/ogg',
  opus: 'audio/ogg',
};

/** Names that phones use for the types above. */
const ALIASES: Readonly<Record<string, string>> = {
  'audio/x-m4a': 'audio/mp4',
  'audio/m4a': 'audio/mp4',
  'audio/aac': 'audio/mp4',
  'image/jpg': 'image/jpeg',
};

/** Containers that hold sound or pictures alike; the kind says which. */
const VOICE_ALIASES: Readonly<Record<string, string>> = {
  'video/webm': 'audio/webm',
  'video/mp4': 'audio/mp4',
  'video/3gpp': 'audio/3gpp',
};

const VIDEO_LABELS: Readonly<Record<string, string>> = {
  'video/mp4': 'MP4',
  'video/quicktime': 'MOV',
  'video/3gpp': '3GP',
  'video/webm': 'WebM',
};

/** The text after the last point of a link or a file name, in lower case; the whole text when it has none. */
export function fileExtension(nameOrUri: string): string {
  const [path = ''] = nameOrUri.split('?');
  return path.slice(path.lastIndexOf('.') + 1).toLowerCase();
}

/** The accepted type of a file: by the type that its source reports, else by its name. Null when it is none. */
export function resolveMime(
  kind: MediaKind,
  mimeType?: string | null,
  nameOrUri?: string | null,
  allowedTypes?: readonly string[],
): string | null {
  const accepted: readonly string[] = ACCEPTED_MIME[kind];
  const allowed = allowedTypes ?? (kind === 'video' ? DEFAULT_VIDEO_MIME_TYPES : accepted);
  const pick = (type: string | undefined) =>
    type !== undefined && accepted.includes(type) && allowed.includes(type) ? type : null;

  if (mimeType) {
    const plain = (mimeType.split(';')[0] ?? '').trim().toLowerCase();
    const type = ALIASES[plain] ?? (kind === 'voice' ? VOICE_ALIASES[plain] : undefined) ?? plain;
    const found = pick(type);
    if (found) return found;
    if (kind === 'video' && type.startsWith('audio/')) return null;
  }

  const extension = fileExtension(nameOrUri ?? '');
  if (kind === 'voice' && extension === '3gp') return pick('audio/3gpp');
  if (kind === 'video' && extension === 'webm') return pick('video/webm');
  return pick(BY_EXTENSION[extension]);
}

/** "MP4, MOV or 3GP" */
function videoTypesCopy(allowed: readonly string[] = DEFAULT_VIDEO_MIME_TYPES): string {
  const labels = ACCEPTED_MIME.video
    .filter((type) => allowed.includes(type))
    .map((type) => VIDEO_LABELS[type] ?? type);
  const last = labels.pop() ?? '';
  return labels.length > 0 ? `${labels.join(', ')} or ${last}` : last;
}

export function unsupportedVideoTypeCopy(
  allowed: readonly string[] = DEFAULT_VIDEO_MIME_TYPES,
): string {
  const types = videoTypesCopy(allowed);
  if (types === '')
    return 'Adding videos is not possible right now. Please try again later, or add photos instead.';
  const article = types.startsWith('MP4') ? 'an' : 'a';
  return `This video type is not supported. Choose ${article} ${types} video.`;
}
