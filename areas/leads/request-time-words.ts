/** When a request came in, when the customer wants the job, and when a booked one is. */
import { entryOf } from '@/utils/code-words';
import {
  isPreferredTimePassed,
  manilaDateKeyOf,
  manilaTimeLabel,
  preferredTimeOf,
  preferredTimeWords,
  relativeDateLabel,
  type TimeWindowTable,
} from '@/services/requests/time-windows';
import {
  DAY_MS,
  HOUR_MS,
  instantOf,
  manilaTime,
  MINUTE_MS,
  shortMonth,
  type DateInput,
} from '@/utils/manila-clock';

export const REQUEST_URGENCY_WORDS: Readonly<Record<string, string>> = {
  same_day: 'Same day',
  within_3_days: 'Within 3 days',
  within_a_week: 'Within a week',
  flexible: 'Flexible',
};

const JOB_WINDOW_WORDS: Readonly<Record<string, string>> = {
  morning: 'Morning',
  afternoon: 'Afternoon',
  evening: 'Evening',
  night: 'Night',
  asap: 'As soon as possible',
};

/** "Just now", "5 min", "2 h", "6 d", then the day: "5 Jan" */
export function shortAgo(time: DateInput, now: number = Date.now()): string {
  const then = instantOf(time);
  const day = manilaTime(time);
  if (then === null || !day) return '';
  const elapsed = Math.max(0, now - then);
  if (elapsed < MINUTE_MS) return 'Just now';
  if (elapsed < HOUR_MS) return `${Math.floor(elapsed / MINUTE_MS)} min`;
  if (elapsed < DAY_MS) return `${Math.floor(elapsed / HOUR_MS)} h`;
  if (elapsed < 7 * DAY_MS) return `${Math.floor(elapsed / DAY_MS)} d`;
  return `${day.day} ${shortMonth(day.month)}`;
}

const SPOKEN_UNITS: Readonly<Record<string, string>> = { min: 'minute', h: 'hour', d: 'day' };

/** As a screen reader says it: "2 hours ago" */
export function shortAgoSpoken(time: DateInput, now: number = Date.now()): string {
  const short = shortAgo(time, now);
  if (short === 'Just now') return 'just now';
  const [count, unit = ''] = short.split(' ');
  const spoken = entryOf(SPOKEN_UNITS, unit);
  return spoken ? `${count} ${spoken}${count === '1' ? '' : 's'} ago` : short;
}

type Timing = Parameters<typeof preferredTimeOf>[0] & { urgency?: string | null };

/** When the customer wants the job: a day and window, or how urgent it is; null when nothing is known. */
export function requestTimingWords(
  request: Timing,
  now: number = Date.now(),
  table?: TimeWindowTable,
  asapSentAt: DateInput = null,
): string | null {
  const preferred = preferredTimeOf(request);
  if (!preferred) return entryOf(REQUEST_URGENCY_WORDS, request?.urgency);
  const words = preferredTimeWords(preferred, { relativeTo: now, table, asapSentAt });
  return isPreferredTimePassed(preferred, now, table) ? `${words} (passed)` : words;
}

/** The day and time of a booked job, or null while it has none. */
export function jobWhen(
  job: { scheduledAt?: string | null; scheduledWindow?: string | null },
  now: number = Date.now(),
): { day: string; time: string } | null {
  const key = job.scheduledAt ? manilaDateKeyOf(job.scheduledAt) : null;
  if (!key) return null;
  return {
    day: relativeDateLabel(key, now),
    time: entryOf(JOB_WINDOW_WORDS, job.scheduledWindow) ?? manilaTimeLabel(job.scheduledAt),
  };
}
