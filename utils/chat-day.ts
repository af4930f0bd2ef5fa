import { DAY_SHORT } from '@/utils/day-hours';
import {
  DAY_MS,
  instantOf,
  MANILA_OFFSET_MS,
  manilaTime,
  type DateInput,
} from '@/utils/manila-clock';
import { formatShortDate } from '@/utils/manila-date';

/** Counts Manila's calendar days, so that neighbouring days are one apart; NaN for an unreadable date. */
function manilaDayNumber(date: DateInput): number {
  return Math.floor(((instantOf(date) ?? NaN) + MANILA_OFFSET_MS) / DAY_MS);
}

export const isSameManilaDay = (a: DateInput, b: DateInput): boolean =>
  manilaDayNumber(a) === manilaDayNumber(b);

/** "Today", "Yesterday", "Mon, Jan 5", or "Jan 5, 2025" when it wasn't this year. */
export function chatDayLabel(date: DateInput, now: DateInput = Date.now()): string {
  const day = manilaDayNumber(date);
  const daysAgo = manilaDayNumber(now) - day;
  if (daysAgo === 0) return 'Today';
  if (daysAgo === 1) return 'Yesterday';
  const words = formatShortDate(date, now);
  if (!words || manilaTime(date)?.year !== manilaTime(now)?.year) return words;
  // Day 0, the first of 1970, was a Thursday.
  return `${DAY_SHORT[(((day + 4) % 7) + 7) % 7]}, ${words}`;
}
