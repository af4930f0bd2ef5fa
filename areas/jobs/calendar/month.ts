/** The months of the calendar, as Manila counts its days. */
import { MONTHS } from '@/utils/manila-clock';

export type Month = {
  year: number;
  /** 1 to 12 */
  month: number;
};

export const monthName = ({ month }: Month): string => MONTHS[month - 1] ?? '';

/** The month in which a day "2026-03-09" lies. */
export const monthOf = (dateKey: string): Month => ({
  year: Number(dateKey.slice(0, 4)),
  month: Number(dateKey.slice(5, 7)),
});

export function monthsLater({ year, month }: Month, steps: number): Month {
  const first = new Date(Date.UTC(year, month - 1 + steps, 1));
  return { year: first.getUTCFullYear(), month: first.getUTCMonth() + 1 };
}

/** The keys of all its days, "2026-03-01" first. */
export function daysOf({ year, month }: Month): string[] {
  const count = new Date(Date.UTC(year, month, 0)).getUTCDate();
  const prefix = `${year}-${String(month).padStart(2, '0')}`;
  return Array.from(
    { length: count },
    (_, index) => `${prefix}-${String(index + 1).padStart(2, '0')}`,
  );
}

/** Its first and its last moment, by the clock in Manila. */
export function getMonthRange(month: Month): { from: string; to: string } {
  const days = daysOf(month);
  return { from: `${days[0]}T00:00:00+08:00`, to: `${days.at(-1)}T23:59:59+08:00` };
}
