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
