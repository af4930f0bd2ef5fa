/** Which days and windows can be chosen at a given moment. Days and hours are those of Manila. */
import { REQUEST_LIMITS } from '@/constants/request-limits';
import type { RequestConfig } from '@/hooks/useRequestConfig';
import {
  addDaysToDateKey,
  daysBetweenDateKeys,
  manilaDateKey,
  manilaMinutesOfDay,
  type NamedWindow,
  type TimeWindow,
  type TimeWindowTable,
} from '@/services/requests/time-windows';

/** Complete only when both are set. "As soon as possible" carries the day on which it was chosen. */
export interface TimeSlot {
  date: string | null;
  window: TimeWindow | null;
}

export interface SlotRules {
  table: TimeWindowTable;
  /** Minutes that must be left of a window for it to be offered today. */
  leadMinutes: number;
  /** How many days after today are offered. */
  daysAhead: number;
  /** Whether "as soon as possible" is offered at night too; only `false` says no. */
  asapAnyHour?: boolean;
}

export const slotRulesOf = (config: RequestConfig): SlotRules => ({
  table: config.requestTimeWindows,
  leadMinutes: config.requestSlotLeadMinutes,
  daysAhead: config.requestPreferredDaysAhead,
  asapAnyHour: config.requestAsapAnyHour,
});

type DayRules = Omit<SlotRules, 'daysAhead'>;

export const DEFAULT_SLOT_LEAD_MINUTES = REQUEST_LIMITS.slotLeadMinutes;
export const NO_SLOT: TimeSlot = { date: null, window: null };

const DAY_WINDOWS: readonly NamedWindow[] = ['morning', 'afternoon', 'evening'];

function isAsapOffered(nowMs: number, { table, leadMinutes, asapAnyHour }: DayRules) {
  if (asapAnyHour !== false) return true;
  return manilaMinutesOfDay(nowMs) + leadMinutes < table.evening.end * 60;
}

export function windowsForDate(dateKey: string, nowMs: number, rules: DayRules): TimeWindow[] {
  const days = daysBetweenDateKeys(manilaDateKey(nowMs), dateKey);
  if (days === null || days < 0) return [];
  if (days > 0) return [...DAY_WINDOWS];
  const earliestEnd = manilaMinutesOfDay(nowMs) + rules.leadMinutes;
  const left = DAY_WINDOWS.filter((window) => rules.table[window].end * 60 > earliestEnd);
  return isAsapOffered(nowMs, rules) ? ['asap', ...left] : left;
}

export function slotDates(nowMs: number, rules: SlotRules): string[] {
  const today = manilaDateKey(nowMs);
  const days = Array.from({ length: rules.daysAhead + 1 }, (_, day) =>
    addDaysToDateKey(today, day),
  );
  return windowsForDate(today, nowMs, rules).length > 0 ? days : days.slice(1);
}

export function isSlotOffered({ date, window }: TimeSlot, nowMs: number, rules: SlotRules) {
  if (!date || !window || !slotDates(nowMs, rules).includes(date)) return false;
  return windowsForDate(date, nowMs, rules).includes(window);
}
