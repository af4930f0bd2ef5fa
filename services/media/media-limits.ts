import { spokenDuration } from '@/utils/duration-format';

/** The rate at which voice notes are recorded. */
export const VOICE_BITS_PER_SECOND = 64000;

/** Recorders don't keep to their rate exactly, so a voice note is planned to fill only this much of its limit. */
const VOICE_SHARE_OF_LIMIT = 0.9;

/** "80 MB", "1.5 MB" */
export function formatMediaMegabytes(bytes: number): string {
  const megabytes = Math.max(0, bytes) / 1048576;
  if (Number.isInteger(megabytes)) return `${megabytes} MB`;
  return `${megabytes >= 10 ? Math.round(megabytes) : megabytes.toFixed(1)} MB`;
}

/** "1 minute 30 seconds" */
export function formatLimitDuration(seconds: number): string {
  return spokenDuration(Math.max(0, Math.round(seconds)) * 1000);
}

/** The longest voice note, in whole seconds, that keeps to a length and a size. */
export function voiceSecondsThatFit(limitSeconds: number, maxBytes?: number | null): number {
  const longest = Math.max(1, Math.floor(limitSeconds));
  if (!maxBytes || !(maxBytes > 0)) return longest;
  const fitting = Math.floor((maxBytes * VOICE_SHARE_OF_LIMIT * 8) / VOICE_BITS_PER_SECOND);
  return Math.max(1, Math.min(longest, fitting));
}
