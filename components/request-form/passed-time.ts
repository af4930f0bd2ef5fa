import type { RequestFields } from '@/components/request-form/fields';
import { slotDates, type SlotRules, type TimeSlot } from '@/components/time-slot-picker/slots';
import { REQUEST_TIME_PASSED, requestDaysAheadError } from '@/constants/request-copy';
import { daysBetweenDateKeys, manilaDateKey } from '@/utils/time-windows';

/** What is left of a chosen time that can't be had any more, and what the customer is told about it. */
export function withoutPassedTime(
  { date }: TimeSlot,
  nowMs: number,
  rules: SlotRules,
): Pick<RequestFields, 'when' | 'whenMessage'> {
  const isDayOffered = date !== null && slotDates(nowMs, rules).includes(date);
  const days = date === null ? null : daysBetweenDateKeys(manilaDateKey(nowMs), date);
  const isTooFar = !isDayOffered && days !== null && days > rules.daysAhead;
  return {
    when: { date: isDayOffered ? date : null, window: null },
    whenMessage: isTooFar ? requestDaysAheadError(rules.daysAhead) : REQUEST_TIME_PASSED,
  };
}
