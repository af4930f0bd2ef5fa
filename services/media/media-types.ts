/** The media types that an upload accepts, per kind. The order is the one in which people read them. */
export const ACCEPTED_MIME = {
  photo: ['image/jpeg', 'image/png', 'image/webp'],
  video: ['video/mp4', 'video/quicktime', 'video/3gpp', 'video/webm'],
  voice: ['audio/mp4', 'audio/3gpp', 'audio/webm', 'audio/ogg'],
} as const;

/** The video types accepted while the service names none. */
export const DEFAULT_VIDEO_MIME_TYPES: readonly string[] = [
  'video/mp4',
  'video/quicktime',
  'video/3gpp',
];

export type MediaKind = keyof typeof ACCEPTED_MIME;

/** Where the bytes are: a file of the phone, or what a browser holds in memory. */
export type MediaSource = { platform: 'native'; uri: string } | { platform: 'web'; blob: Blob };

/** A picked or recorded item that passed its checks and can be uploaded. */
export type PickedMedia = {
  kind: MediaKind;
  source: MediaSource;
  mime: string;
  size: number;
  /** Videos and voice notes only. */
  durationMs?: number;
  width?: number;
  height?: number;
  /** A link on this device, for thumbnails and playback. */
  previewUri: string;
  name?: string;
  /** Deletes a file that the app itself made. */
  releaseSource?: () => void;
};
