import type { WeeklyHoursDay } from '@/services/provider/provider-self.types';
import {
  DAY_NAMES,
  DEFAULT_CUSTOM_END,
  DEFAULT_CUSTOM_START,
  isHHMM,
  withoutSeconds,
} from '@/utils/day-hours';

/** From Monday on, as a working week is read. */
export const DAYS_AS_SHOWN = [1, 2, 3, 4, 5, 6, 0] as const;

const USUAL_HOURS = { startTime: DEFAULT_CUSTOM_START, endTime: DEFAULT_CUSTOM_END };

const SUGGESTED_WEEK: readonly WeeklyHoursDay[] = DAY_NAMES.map((_, dayOfWeek) => ({
  dayOfWeek,
  isAvailable: dayOfWeek >= 1 && dayOfWeek <= 5,
  ...USUAL_HOURS,
}));

/** All seven days, from Sunday on, of what the service holds. A suggestion where it holds nothing yet. */
export function weekOf(saved: readonly WeeklyHoursDay[]): readonly WeeklyHoursDay[] {
  if (saved.length === 0) return SUGGESTED_WEEK;
  return SUGGESTED_WEEK.map(({ dayOfWeek }) => {
    const day = saved.find((one) => one.dayOfWeek === dayOfWeek);
    if (!day) return { dayOfWeek, isAvailable: false, ...USUAL_HOURS };
    return {
      dayOfWeek,
      isAvailable: day.isAvailable,
      startTime: withoutSeconds(day.startTime),
      endTime: withoutSeconds(day.endTime),
    };
  });
}

export const withDays = (
  week: readonly WeeklyHoursDay[],
  changed: readonly WeeklyHoursDay[],
): readonly WeeklyHoursDay[] =>
  week.map((day) => changed.find(({ dayOfWeek }) => dayOfWeek === day.dayOfWeek) ?? day);

/** A day may have been closed over a half-typed time, which nobody sees any more: the service would refuse the week. */
export const weekToSave = (week: readonly WeeklyHoursDay[]): WeeklyHoursDay[] =>
  week.map((day) =>
    isHHMM(day.startTime) && isHHMM(day.endTime) ? day : { ...day, ...USUAL_HOURS },
  );
