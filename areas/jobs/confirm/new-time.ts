import { slotDates } from '@/areas/requests/TimeSlotPicker';
import {
  DEFAULT_TIME_WINDOWS,
  manilaDateKey,
  relativeDateLabel,
  shortDateLabel,
} from '@/services/requests/time-windows';
import { clockLabel, HOUR_MS, instantOf, MINUTE_MS } from '@/utils/manila-clock';

const DAYS_AHEAD = 14;
const LEAD_MINUTES = 60;
/** An hour that begins sooner is no offer. */
const LEAST_NOTICE_MS = 15 * MINUTE_MS;

/** So many hours later, or a day and a time. */
export const NEW_TIMES = [
  { label: '+2 hours', value: 2 },
  { label: '+4 hours', value: 4 },
  { label: 'Next day', value: 24 },
  { label: 'Pick date & time', value: 'picked' },
] as const;

const FIRST_HOUR = 7;
const LAST_HOUR = 21;

/** From 7 in the morning to 9 in the evening. */
const RESCHEDULE_HOURS = Array.from({ length: LAST_HOUR - FIRST_HOUR + 1 }, (_, index) => {
  const hour = FIRST_HOUR + index;
  return {
    value: `${String(hour).padStart(2, '0')}:00`,
    label: clockLabel({ hour, minute: 0 }),
  };
});

/** The instant of a wall clock time in Manila. */
export const manilaSlotToIso = (dayKey: string, time: string): string =>
  new Date(`${dayKey}T${time}:00+08:00`).toISOString();

/** So many hours after the agreed time, or after now once that has passed. */
export function addHoursIso(
  scheduledAt: string | null | undefined,
  hours: number,
  now: number = Date.now(),
): string {
  const base = Math.max(instantOf(scheduledAt) ?? now, now);
  return new Date(base + hours * HOUR_MS).toISOString();
}

export const isOver = (at: string): boolean => Date.parse(at) <= Date.now();

export const offeredDays = (now: number): string[] =>
  slotDates(now, {
    table: DEFAULT_TIME_WINDOWS,
    leadMinutes: LEAD_MINUTES,
    daysAhead: DAYS_AHEAD,
    asapAnyHour: false,
  });

export const offeredHours = (dayKey: string, now: number) =>
  dayKey === manilaDateKey(now)
    ? RESCHEDULE_HOURS.filter(
        ({ value }) => Date.parse(manilaSlotToIso(dayKey, value)) > now + LEAST_NOTICE_MS,
      )
    : RESCHEDULE_HOURS;

/** "Tomorrow (Tue 6 Jan)" */
export function dayLabel(dayKey: string, now: number): string {
  const day = relativeDateLabel(dayKey, now);
  const date = shortDateLabel(dayKey);
  return day === date ? date : `${day} (${date})`;
}
