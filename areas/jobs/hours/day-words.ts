import { DAY_NAMES, DAY_SHORT, weekdayOf } from '@/utils/day-hours';
import { formatCalendarDay, formatDate, isRealCalendarDate } from '@/utils/manila-date';

/** "Mon, Mar 9, 2026"; what is no day stays as it is. */
export const formatDateLabel = (dateKey: string): string =>
  isRealCalendarDate(dateKey)
    ? `${DAY_SHORT[weekdayOf(dateKey)]}, ${formatCalendarDay(dateKey)}`
    : dateKey;

/** "Monday, March 9, 2026" */
export const formatDateFull = (dateKey: string): string =>
  `${DAY_NAMES[weekdayOf(dateKey)]}, ${formatDate(`${dateKey}T00:00:00+08:00`)}`;
