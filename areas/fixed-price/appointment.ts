import { addDaysToDateKey, manilaDateKey, shortDateLabel } from '@/services/requests/time-windows';

const DAYS_AHEAD = 14;

/** "Thu, Mar 5" */
function chipLabel(dateKey: string): string {
  const [weekday, day, month] = shortDateLabel(dateKey).split(' ');
  return `${weekday}, ${month} ${day}`;
}

/** Manila's days from tomorrow on, wherever the phone is. */
export function generateDates(now: number = Date.now()): { value: string; label: string }[] {
  const today = manilaDateKey(now);
  return Array.from({ length: DAYS_AHEAD }, (_, index) => {
    const value = addDaysToDateKey(today, index + 1);
    return { value, label: chipLabel(value) };
  });
}
