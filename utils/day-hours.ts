/** The hours of one day, open or closed, always by the clock in Manila. All pure functions. */
import { clockLabel } from '@/utils/manila-clock';

type DayHours = {
  /** 0 for Sunday to 6. */
  dayOfWeek: number;
  isAvailable: boolean;
  /** "HH:MM"; the service may add seconds. A closed day keeps its times. */
  startTime: string;
  /** Earlier than the start: the hours end on the next day. */
  endTime: string;
};

export type DayMode = 'closed' | 'allDay' | 'custom';

const ALL_DAY_START = '00:00';
const ALL_DAY_END = '23:59';
export const DEFAULT_CUSTOM_START = '08:00';
export const DEFAULT_CUSTOM_END = '17:00';

export const DAY_NAMES = [
  'Sunday',
  'Monday',
  'Tuesday',
  'Wednesday',
  'Thursday',
  'Friday',
  'Saturday',
] as const;
export const DAY_SHORT = ['Sun', 'Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat'] as const;

/** 0 for Sunday to 6, of a calendar day "2026-03-09". */
export const weekdayOf = (dateKey: string): number => new Date(`${dateKey}T00:00:00Z`).getUTCDay();

/** Whether the whole text is a time such as "08:00". */
export const isHHMM = (text: string): boolean => /^([01]\d|2[0-3]):[0-5]\d$/.test(text);

/** "08:00" of "08:00:00" */
export const withoutSeconds = (time: string): string => time.slice(0, 5);

export function dayMode({ isAvailable, startTime, endTime }: DayHours): DayMode {
  if (!isAvailable) return 'closed';
  const isAllDay =
    withoutSeconds(startTime) === ALL_DAY_START && withoutSeconds(endTime) === ALL_DAY_END;
  return isAllDay ? 'allDay' : 'custom';
}

export const endsNextDay = ({ startTime, endTime }: DayHours): boolean =>
  isHHMM(startTime) && isHHMM(endTime) && endTime < startTime;

/** "8:00 AM"; what is no time stays as it is. */
export function formatClock(time: string): string {
  const clock = withoutSeconds(time);
  if (!isHHMM(clock)) return time;
  if (clock === '00:00') return 'Midnight';
  const [hour = 0, minute = 0] = clock.split(':').map(Number);
  return clockLabel({ hour, minute });
}

/** "10:00 PM to 6:00 AM (next day)" */
export function describeDayHours(day: DayHours): string {
  const mode = dayMode(day);
  if (mode === 'closed') return 'Closed';
  if (mode === 'allDay') return '24 hours';
  const startTime = withoutSeconds(day.startTime);
  const endTime = withoutSeconds(day.endTime);
  const nextDay = endsNextDay({ ...day, startTime, endTime }) ? ' (next day)' : '';
  return `${formatClock(day.startTime)} to ${formatClock(day.endTime)}${nextDay}`;
}

export function dayHoursError({
  dayOfWeek,
  isAvailable,
  startTime,
  endTime,
}: DayHours): string | null {
  if (!isAvailable) return null;
  const name = DAY_NAMES[dayOfWeek] ?? 'This day';
  if (!isHHMM(startTime) || !isHHMM(endTime)) return `${name}: use HH:MM, like 08:00.`;
  return startTime === endTime ? `${name}: start and end can't be the same.` : null;
}

export function applyDayMode<Day extends DayHours>(day: Day, mode: DayMode): Day {
  if (mode === 'closed') return { ...day, isAvailable: false };
  const open = { ...day, isAvailable: true };
  if (mode === 'allDay') return { ...open, startTime: ALL_DAY_START, endTime: ALL_DAY_END };
  const hasOwnHours = dayHoursError(open) === null && dayMode(open) === 'custom';
  return hasOwnHours
    ? open
    : { ...open, startTime: DEFAULT_CUSTOM_START, endTime: DEFAULT_CUSTOM_END };
}
