export { loadImagePicker } from '@/platform/photo-picker';

/** A picked video's length in whole milliseconds, or null when there is none. Browsers count in seconds. */
export function normaliseVideoDurationMs(
  value: unknown,
  platform: 'android' | 'web',
): number | null {
  if (typeof value !== 'number' || !Number.isFinite(value) || value <= 0) return null;
  return Math.round(platform === 'web' ? value * 1000 : value);
}
