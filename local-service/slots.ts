import { type BookingRecord, isCancelled } from './bookings';
import { DAY_MS, manilaDay, manilaDayOf, manilaHour, manilaTime } from './manila';
import type { QuoteRecord } from './quotes';
import { REQUEST_LIMITS } from './request-limits';
import type { World } from './world';

const { requestTimeWindows: WINDOWS } = REQUEST_LIMITS;
type Window = keyof typeof WINDOWS;
/** Nobody begins two jobs closer together. */
const JOB_MS = 2 * 60 * 60_000;

type Slot = Pick<QuoteRecord, 'earliestDate' | 'earliestTimeWindow'>;

const isWindow = (name: string | null | undefined): name is Window =>
  Object.keys(WINDOWS).some((window) => window === name);

export const startOf = (day: string, window: Window): string =>
  manilaTime(day, WINDOWS[window].start);

/** When the job begins if the quote is chosen now: a window may have begun, but nobody comes in the past. */
export function startIfChosen({ earliestDate, earliestTimeWindow }: Slot): string {
  const now = new Date().toISOString();
  if (earliestTimeWindow === 'asap' && (earliestDate ?? '') <= manilaDay()) return now;
  const window = isWindow(earliestTimeWindow) ? earliestTimeWindow : 'morning';
  const start = startOf(earliestDate || manilaDay(1), window);
  return start > now ? start : now;
}

export const slotPassed = ({ earliestDate, earliestTimeWindow }: Slot): boolean =>
  Boolean(earliestDate) &&
  earliestTimeWindow !== 'asap' &&
  ((earliestDate ?? '') < manilaDay() ||
    (earliestDate === manilaDay() && manilaHour() >= WINDOWS[earliestTimeWindow ?? 'evening'].end));

/** The last moment at which somebody who comes to a booked job is on time. */
export function expectedBy({ scheduledAt, scheduledWindow }: BookingRecord): number {
  if (!scheduledAt || !isWindow(scheduledWindow)) return Date.parse(scheduledAt ?? '');
  return Date.parse(manilaTime(manilaDayOf(scheduledAt), WINDOWS[scheduledWindow].end));
}

/** An accepted quote holds its time until it had to be paid. */
const isPromised = (booking: BookingRecord): boolean =>
  !booking.completedAt &&
  !isCancelled(booking) &&
  (booking.status !== 'payment_pending' || Date.parse(booking.payBy ?? '') > Date.now());

type Visit = { id: string; providerId: string; time: string };

/** Whether the Service Provider has promised this time to somebody else. */
export const isTimeTaken = ({ bookings }: World, { id, providerId, time }: Visit): boolean =>
  [...bookings.values()].some(
    (other) =>
      other.id !== id &&
      other.providerId === providerId &&
      isPromised(other) &&
      Math.abs(Date.parse(other.scheduledAt ?? '') - Date.parse(time)) < JOB_MS,
  );

/** The first day on which the Service Provider is free at that hour. */
export function freeDay(world: World, visit: Visit): string {
  if (!isTimeTaken(world, visit)) return manilaDayOf(visit.time);
  const time = new Date(Date.parse(visit.time) + DAY_MS).toISOString();
  return freeDay(world, { ...visit, time });
}
