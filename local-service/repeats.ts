/*
 * Keeps repeat bookings in `world.repeats` and moves each between active, paused and cancelled.
 * Starting, resuming and skipping work out a date and hand it to `plan`, which sets
 * `nextScheduledDate` and puts a pending visit at the front of `visits`. An active plan therefore
 * holds exactly one pending visit, while a paused or cancelled one holds none and has a null
 * `nextScheduledDate`. The status changes alter the record in place and refuse with a 409 when its
 * current status doesn't allow them.
 */
import { randomUUID } from 'node:crypto';

import type {
  RecurringPlan,
  RecurringSchedule,
  RecurringVisit,
} from '@/services/repeats/repeats.types';

import type { BookingRecord } from './bookings';
import { findService, hourlyPrice, type ServiceRecord } from './catalogue';
import { SEEDED_ACCOUNTS } from './accounts';
import { idOf } from './ids';
import { DAY_MS, manilaDay, manilaTime } from './manila';
import { notFound, Refusal } from './routes';
import type { Account, World } from './world';

export interface PlanRecord extends RecurringPlan {
  customerId: string;
  preferredDay: number;
  preferredTime: string;
  totalSkipped: number;
  /** The latest first. */
  visits: RecurringVisit[];
}

/**
 * Multiples of seven keep a plan on its weekday: in a 31-day month, a monthly visit on Saturday
 * the 3rd is followed by one on Saturday the 31st.
 */
const DAYS_BETWEEN = { weekly: 7, bi_weekly: 14, monthly: 28 };

/** What one visit costs; only services at a fixed price or by the hour can be priced without a quote. */
export function visitPrice(service: ServiceRecord | null) {
  const hours = (service?.estimatedDurationMinutes ?? 60) / 60;
  const servicePrice = service?.hourlyRate
    ? hourlyPrice(service.hourlyRate, hours)
    : service?.basePrice;
  // Catches a missing service, one without a rate or base price, and a price of 0 alike.
  // `startPlan` calls this while it builds the record, so a refusal leaves no plan behind.
  if (!servicePrice)
    throw new Refusal(422, 'NO_FIXED_PRICE', 'This service has no fixed price to repeat at.');
  return { servicePrice, serviceFee: 0, totalAmount: servicePrice };
}

/**
 * The result is in hours, as `manilaTime` is given them: '13:30' becomes 13 + 30 / 60 = 13.5. The
 * fixed positions need two-digit hours, so '09:00' and not '9:00'.
 */
const minutesOf = (time: string) => Number(time.slice(0, 2)) + Number(time.slice(3, 5)) / 60;

/** The first visit on the wanted weekday after that day; further ones follow at the plan's distance. */
function visitAfter({ preferredDay, preferredTime }: PlanRecord, day: string): string {
  const weekday = new Date(`${day}T00:00:00Z`).getUTCDay();
  // Adding 7 keeps the remainder from going negative, and `|| 7` moves a match on the same day to
  // the week after. From Friday (5) to Tuesday (2) it is (2 - 5 + 7) % 7 = 4 days; from Tuesday to
  // Tuesday it is 0, so 7.
  const wait = (preferredDay - weekday + 7) % 7 || 7;
  const date = new Date(Date.parse(`${day}T00:00:00Z`) + wait * DAY_MS).toISOString().slice(0, 10);
  return manilaTime(date, minutesOf(preferredTime));
}

/** The visit that follows the one on this day. */
const nextAfter = ({ frequency }: PlanRecord, date: string): string => {
  const days = DAYS_BETWEEN[frequency as RecurringSchedule['frequency']];
  return new Date(Date.parse(date) + days * DAY_MS).toISOString();
};

const isComingUp = (visit: RecurringVisit) => visit.status === 'pending';

function plan(record: PlanRecord, scheduledDate: string): void {
  record.nextScheduledDate = scheduledDate;
  record.visits.unshift({ id: randomUUID(), scheduledDate, status: 'pending' });
}

export const plansOf = (world: World, { id }: Account): PlanRecord[] =>
  world.repeats.filter(({ customerId }) => customerId === id);

export function planOf(world: World, account: Account, id: string | undefined): PlanRecord {
  const record = plansOf(world, account).find((one) => one.id === id);
  if (!record) throw notFound('Repeat booking');
  return record;
}

export function startPlan(
  world: World,
  { booking, schedule }: { booking: BookingRecord; schedule: RecurringSchedule },
): PlanRecord {
  const record: PlanRecord = {
    id: randomUUID(),
    customerId: booking.customerId,
    status: 'active',
    ...schedule,
    categoryName: booking.categoryName,
    subcategoryName: booking.serviceName,
    providerName: booking.providerName,
    ...visitPrice(findService(world.catalogue, booking.subcategoryId)),
    totalCompleted: 0,
    totalSkipped: 0,
    address: booking.address,
    barangay: booking.barangay,
    city: booking.city,
    createdAt: new Date().toISOString(),
    visits: [],
  };
  plan(record, visitAfter(record, manilaDay()));
  world.repeats.unshift(record);
  return record;
}

function needStatus(record: PlanRecord, ...allowed: PlanRecord['status'][]): void {
  if (allowed.includes(record.status)) return;
  const message = `This repeat booking is ${record.status} already.`;
  throw new Refusal(409, 'recurring_status_changed', message);
}

export function pause(record: PlanRecord): void {
  needStatus(record, 'active');
  record.status = 'paused';
  record.nextScheduledDate = null;
  // The pending visit is dropped, not marked, because `resume` plans a fresh one; `cancel` keeps
  // it in the history as cancelled.
  record.visits = record.visits.filter((visit) => !isComingUp(visit));
}

export function resume(record: PlanRecord): void {
  needStatus(record, 'paused');
  record.status = 'active';
  const next = visitAfter(record, manilaDay());
  const skipped = record.visits.find(({ status }) => status === 'skipped')?.scheduledDate ?? '';
  // A visit skipped before the pause must not come back. Take a weekly Tuesday plan whose visit on
  // the 10th was skipped, paused and resumed on the 9th: `next` is the 10th again, which is not
  // later than the skipped date, so the plan goes on to the 17th.
  plan(record, skipped < next ? next : nextAfter(record, skipped));
}

export function cancel(record: PlanRecord): void {
  needStatus(record, 'active', 'paused');
  record.status = 'cancelled';
  record.nextScheduledDate = null;
  for (const visit of record.visits.filter(isComingUp)) visit.status = 'cancelled';
}

export function skip(record: PlanRecord, date: string): void {
  needStatus(record, 'active');
  const next = record.visits.find(isComingUp);
  // A repeated request for the same date finds the following visit pending and is refused, so one
  // visit can't be skipped twice.
  if (!next || next.scheduledDate !== date)
    throw new Refusal(409, 'visit_changed', 'That visit is not the next one any more.');
  next.status = 'skipped';
  record.totalSkipped += 1;
  plan(record, nextAfter(record, date));
}

/** One plan in every state. The cleanings that the customer had before are the visits of the first one. */
export function seedRepeats(world: World): void {
  const { id } = SEEDED_ACCOUNTS.customer;
  const past = [...world.bookings.values()].filter((one) => one.customerId === id);
  const cleanings = past.filter(
    ({ serviceName, status }) => status === 'paid_out' && serviceName === 'Regular home cleaning',
  );
  const [cleaning] = cleanings;
  const aircon = past.find(({ status }) => status === 'paid');
  // The bookings must be in the world already: without a paid-out cleaning and a paid booking, no
  // plan is seeded.
  if (!cleaning || !aircon) return;

  // `startPlan` has already put the record in `world.repeats`; changing that same object gives the
  // listed plan its new id and date too.
  const seed = (
    key: string,
    booking: BookingRecord,
    schedule: RecurringSchedule,
    more: Partial<PlanRecord> = {},
  ): PlanRecord =>
    Object.assign(
      startPlan(world, { booking, schedule }),
      { id: idOf('repeat', key), createdAt: manilaTime(manilaDay(-90), 10) },
      more,
    );

  const monthly = { frequency: 'monthly', preferredDay: 6, preferredTime: '13:00' } as const;
  cancel(seed('ended', aircon, monthly));
  pause(seed('aircon', aircon, { ...monthly, frequency: 'weekly' }, { totalCompleted: 3 }));
  const active = seed('cleaning', cleaning, {
    frequency: 'bi_weekly',
    preferredDay: 2,
    preferredTime: '09:00',
  });
  const visit = (
    daysAgo: number,
    status: RecurringVisit['status'],
    failureReason?: string,
  ): RecurringVisit => ({
    id: idOf('visit', String(daysAgo)),
    scheduledDate: manilaTime(manilaDay(-daysAgo), 9),
    status,
    failureReason,
  });
  active.totalCompleted = cleanings.length;
  active.totalSkipped = 1;
  // Appended behind the pending visit from `startPlan`, which stays in front for `find` to meet
  // first.
  active.visits.push(
    ...[
      ...cleanings.map((booking): RecurringVisit => ({
        id: idOf('visit', booking.id),
        scheduledDate: booking.scheduledAt ?? '',
        status: 'completed',
        bookingId: booking.id,
      })),
      visit(21, 'failed', 'No Service Provider was free at this time.'),
      visit(35, 'skipped'),
      visit(63, 'substituted'),
    ].sort((one, other) => other.scheduledDate.localeCompare(one.scheduledDate)),
  );
}
