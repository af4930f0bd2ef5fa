import {
  REQUEST_ANOTHER_DAY,
  REQUEST_TIME_PASSED,
  requestDaysAheadError,
} from '@/areas/requests/request-copy';
import type { RequestFields } from '@/areas/requests/request-form/fields';
import {
  NO_SLOT,
  slotDates,
  type SlotRules,
  type TimeSlot,
} from '@/areas/requests/time-slot-picker/slots';
import { apiErrorInfo } from '@/services/media/media-errors';
import { daysBetweenDateKeys, manilaDateKey } from '@/services/requests/time-windows';

type ChosenTime = Pick<RequestFields, 'when' | 'whenMessage'>;

/** What is left of a chosen time that can't be had any more, and what the customer is told about it. */
export function withoutPassedTime({ date }: TimeSlot, nowMs: number, rules: SlotRules): ChosenTime {
  const isDayOffered = date !== null && slotDates(nowMs, rules).includes(date);
  const days = date === null ? null : daysBetweenDateKeys(manilaDateKey(nowMs), date);
  const isTooFar = !isDayOffered && days !== null && days > rules.daysAhead;
  return {
    when: { date: isDayOffered ? date : null, window: null },
    whenMessage: isTooFar ? requestDaysAheadError(rules.daysAhead) : REQUEST_TIME_PASSED,
  };
}

/** The same where the service refused a request for its time; null after any other failure. */
export function withoutRefusedTime(
  error: unknown,
  when: TimeSlot,
  nowMs: number,
  rules: SlotRules,
): ChosenTime | null {
  const { code, message } = apiErrorInfo(error);
  if (code === 'PREFERRED_TIME_PASSED')
    return { ...withoutPassedTime(when, nowMs, rules), whenMessage: REQUEST_TIME_PASSED };
  if (code === 'PREFERRED_TIME_INVALID')
    return { when: NO_SLOT, whenMessage: message || REQUEST_ANOTHER_DAY };
  return null;
}
