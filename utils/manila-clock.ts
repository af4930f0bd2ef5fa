/**
 * The Philippine clock by plain arithmetic: UTC plus 8 hours, all year. Neither the phone's own time zone nor what its
 * Intl knows has a part in it.
 */
export const MANILA_OFFSET_MS = 8 * 3600_000;
export const MINUTE_MS = 60_000;
export const HOUR_MS = 3600_000;
export const DAY_MS = 86_400_000;

export type DateInput = Date | string | number | null | undefined;

export const MONTHS = [
  'January',
  'February',
  'March',
  'April',
  'May',
  'June',
  'July',
  'August',
  'September',
  'October',
  'November',
  'December',
] as const;

export const shortMonth = (month: number) => (MONTHS[month - 1] ?? '').slice(0, 3);

const twoDigits = (value: number) => String(value).padStart(2, '0');

export interface ManilaTime {
  year: number;
  /** 1 to 12 */
  month: number;
  day: number;
  hour: number;
  minute: number;
  /** YYYY-MM-DD */
  key: string;
}

/** Milliseconds since 1970, or null for what names no instant. */
export function instantOf(value: DateInput): number | null {
  if (value == null || value === '') return null;
  const time = typeof value === 'number' ? value : new Date(value).getTime();
  return Number.isFinite(time) && Math.abs(time) <= 8.64e15 - MANILA_OFFSET_MS ? time : null;
}

/** What a wall clock and calendar in Manila show at that instant, or null for what names no instant. */
export function manilaTime(value: DateInput): ManilaTime | null {
  const instant = instantOf(value);
  if (instant === null) return null;
  const shifted = new Date(instant + MANILA_OFFSET_MS);
  const [year, month, day] = [
    shifted.getUTCFullYear(),
    shifted.getUTCMonth() + 1,
    shifted.getUTCDate(),
  ];
  return {
    year,
    month,
    day,
    hour: shifted.getUTCHours(),
    minute: shifted.getUTCMinutes(),
    key: `${String(year).padStart(4, '0')}-${twoDigits(month)}-${twoDigits(day)}`,
  };
}

/** "3:05 PM" */
export const clockLabel = ({ hour, minute }: Pick<ManilaTime, 'hour' | 'minute'>) =>
  `${hour % 12 || 12}:${twoDigits(minute)} ${hour < 12 ? 'AM' : 'PM'}`;
