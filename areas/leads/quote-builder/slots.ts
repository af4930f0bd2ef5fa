/** When a quoted job may start. */
import { QUOTE_SLOT_MAX_DAYS_AHEAD } from '@/areas/leads/QuoteSlotPicker';
import { isSlotOffered, type SlotRules, type TimeSlot } from '@/areas/requests/TimeSlotPicker';
import type { RequestConfig } from '@/hooks/useRequestConfig';
import { manilaDateKey, preferredTimeOf } from '@/services/requests/time-windows';

/** What can be chosen: the service's hours, without the days that the Service Provider has off. */
export interface OfferedSlots {
  rules: SlotRules;
  dayOffDates: readonly string[];
}

export const quoteSlotRules = (config: RequestConfig): SlotRules => ({
  table: config.requestTimeWindows,
  leadMinutes: config.requestSlotLeadMinutes,
  daysAhead: QUOTE_SLOT_MAX_DAYS_AHEAD,
  asapAnyHour: config.requestAsapAnyHour,
});

export const isFreeSlot = (slot: TimeSlot, now: number, { rules, dayOffDates }: OfferedSlots) =>
  isSlotOffered(slot, now, rules) && !dayOffDates.includes(slot.date ?? '');

/**
 * "As soon as possible" is always from today on, whenever it was said. A slot that stays as it is stays the same object:
 * with another one the whole strip of days is drawn again.
 */
export function fromToday(slot: TimeSlot, now: number): TimeSlot {
  const today = manilaDateKey(now);
  return slot.window === 'asap' && slot.date !== today ? { ...slot, date: today } : slot;
}

export const isDayOff = (slot: TimeSlot, now: number, { dayOffDates }: OfferedSlots) =>
  dayOffDates.includes(fromToday(slot, now).date ?? '');

/** The customer's own time, if the job can still start then. */
export function customersSlot(
  request: Parameters<typeof preferredTimeOf>[0],
  now: number,
  offered: OfferedSlots,
): TimeSlot | null {
  const preferred = preferredTimeOf(request);
  const slot = preferred && fromToday(preferred, now);
  return slot && isFreeSlot(slot, now, offered) ? slot : null;
}

export const isSameSlot = (one: TimeSlot | null, other: TimeSlot | null) =>
  one?.date === other?.date && one?.window === other?.window;
