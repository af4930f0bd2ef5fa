/** Days off and days with special hours: what is typed, what is wrong with it, and how it reads. */
import type { AvailabilityOverride } from '@/services/provider/provider-self.types';
import { formatClock, isHHMM } from '@/utils/day-hours';
import { isRealCalendarDate } from '@/utils/manila-date';

export type TimeOffFields = {
  /** "YYYY-MM-DD", or empty. */
  date: string;
  kind: 'block' | 'custom';
  startTime: string;
  endTime: string;
  note: string;
};

export const NO_TIME_OFF: TimeOffFields = {
  date: '',
  kind: 'block',
  startTime: '',
  endTime: '',
  note: '',
};
export const NOTE_MAX = 500;

export function timeOffProblem(fields: TimeOffFields, today: string): string | null {
  const { date, kind } = fields;
  if (!/^\d{4}-\d\d-\d\d$/.test(date)) return 'Please pick a date.';
  if (!isRealCalendarDate(date)) return 'Please pick a real date.';
  if (date < today) return 'Pick today or a later date.';
  if (kind === 'block') return null;
  const [start, end] = [fields.startTime.trim(), fields.endTime.trim()];
  if (!start || !end) return 'Custom hours need both start and end time (HH:MM).';
  if (!isHHMM(start)) return 'Enter a valid start time in HH:MM, such as 08:00 for 8:00 AM.';
  if (!isHHMM(end)) return 'Enter a valid end time in HH:MM, such as 17:00 for 5:00 PM.';
  return start < end ? null : 'End time must be later than start time.';
}

export function timeOffOf(fields: TimeOffFields): Omit<AvailabilityOverride, 'id'> {
  const { date, kind, startTime, endTime } = fields;
  const reason = fields.note.trim();
  return {
    overrideDate: date,
    isAvailable: kind === 'custom',
    ...(kind === 'custom' ? { startTime: startTime.trim(), endTime: endTime.trim() } : {}),
    ...(reason ? { reason } : {}),
  };
}

/** "8:00 AM to 12:00 PM · Family event" */
export function timeOffWords({
  isAvailable,
  startTime,
  endTime,
  reason,
}: AvailabilityOverride): string {
  const hours =
    isAvailable && startTime && endTime
      ? `${formatClock(startTime)} to ${formatClock(endTime)}`
      : 'Day off';
  return reason ? `${hours} · ${reason}` : hours;
}
