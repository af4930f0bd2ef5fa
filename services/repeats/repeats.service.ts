/** Repeat bookings. Every visit of a series is charged, so one press begins one series, whatever becomes of its answer. */
import type { Booking } from '@/services/bookings/booking.types';
import { apiClient } from '@/services/http/api-client.service';
import { isLostAnswer } from '@/services/http/lost-answer';
import { readAllPages, readPage } from '@/services/http/record-pages';
import { closePress, heldBefore, openPresses, sendOrFind } from '@/services/http/send-or-find';
import { answerRecord } from '@/services/http/service-answer';
import {
  pricePreviewRecord,
  recurringPlanRecord,
  recurringVisitRecord,
  type RecurringPlan,
  type RecurringPricePreview,
  type RecurringSchedule,
} from '@/services/repeats/repeats.types';
import { withoutSeconds } from '@/utils/day-hours';
import { pathSegment } from '@/utils/path-segment';
import { plainWords } from '@/utils/plain-words';

const REPEATS = '/api/v1/recurring';
const pathOf = (planId: string) => `${REPEATS}/${pathSegment(planId)}`;

export const getRecurringPlans = (page: number) => readPage(REPEATS, recurringPlanRecord, page);

export const getRecurringPlan = async (planId: string): Promise<RecurringPlan> =>
  answerRecord(await apiClient.get(pathOf(planId)), recurringPlanRecord);

export const getRecurringVisits = (planId: string, page: number) =>
  readPage(`${pathOf(planId)}/instances`, recurringVisitRecord, page);

export const getPricePreview = async (subcategoryId: string): Promise<RecurringPricePreview> =>
  answerRecord(
    await apiClient.get(`${REPEATS}/preview/${pathSegment(subcategoryId)}`),
    pricePreviewRecord,
  );

// Beginning a series

const pressFor = (bookingId: string) => `repeat booking ${bookingId} beside `;

/**
 * Has a booking repeat, and gives the series when the service showed it. That one may have another schedule: it comes from
 * an earlier press, of which nobody had heard whether it arrived.
 */
export async function repeatBooking(
  booking: Booking,
  schedule: RecurringSchedule,
): Promise<RecurringPlan | null> {
  const press = pressFor(booking.id);
  const before = await heldBefore(press, async () =>
    (await readAllPages(getRecurringPlans)).map(({ id }) => id).join(),
  );
  const known = new Set(before.split(','));
  const begun = async () =>
    (await readAllPages(getRecurringPlans)).filter(
      // One that was cancelled since its press is no reason to begin none.
      (plan) => !known.has(plan.id) && plan.status !== 'cancelled' && isFor(plan, booking),
    );
  try {
    await sendOrFind({
      what: press + before,
      send: () => apiClient.post(REPEATS, newPlan(booking, schedule)),
      find: async () => (await begun()).length > 0,
    });
  } catch (error) {
    // It was turned down, and nothing came of it: the next press is a new wish.
    if (!isLostAnswer(error)) closePress(press + before);
    throw error;
  }
  const [plan = null, ...others] = await begun().catch(() => []);
  // A send that the phone repeated by itself has begun the same series twice.
  const twins = others.filter((other) => plan && hasSchedule(other, plan));
  await Promise.allSettled(twins.map(({ id }) => cancelPlan(id, 'Sent twice by mistake')));
  return plan;
}

/** Whether a series may have come from a press that failed, or may still come. */
export const mayHaveBegun = (bookingId: string): boolean =>
  openPresses(pressFor(bookingId)).length > 0;

/** Series don't say from which booking they came. */
const isFor = (plan: RecurringPlan, booking: Booking): boolean =>
  isSameText(plan.address, booking.address) &&
  (plan.subcategoryName
    ? isSameText(plan.subcategoryName, booking.serviceName)
    : isSameText(plan.categoryName, booking.categoryName));

const isSameText = (one?: string | null, other?: string | null) =>
  plainWords(one ?? '') === plainWords(other ?? '');

type AnySchedule = Pick<RecurringPlan, keyof RecurringSchedule>;

export const hasSchedule = (plan: AnySchedule, schedule: AnySchedule): boolean =>
  plan.frequency === schedule.frequency &&
  plan.preferredDay === schedule.preferredDay &&
  withoutSeconds(plan.preferredTime ?? '') === withoutSeconds(schedule.preferredTime ?? '');

function newPlan(booking: Booking, schedule: RecurringSchedule) {
  const { latitude, longitude } = booking;
  const isPinned = typeof latitude === 'number' && typeof longitude === 'number';
  return {
    categoryId: booking.categoryId,
    subcategoryId: booking.subcategoryId,
    ...(booking.providerId ? { providerId: booking.providerId } : {}),
    originalBookingId: booking.id,
    ...schedule,
    address: booking.address ?? '',
    barangay: booking.barangay ?? '',
    city: booking.city ?? '',
    province: booking.province ?? '',
    ...(isPinned ? { latitude, longitude } : {}),
  };
}

// Changing one

export const pausePlan = (planId: string): Promise<void> =>
  change(planId, 'pause', undefined, ({ status }) => status === 'paused');

export const resumePlan = (planId: string): Promise<void> =>
  change(planId, 'resume', undefined, ({ status }) => status === 'active');

export const cancelPlan = (planId: string, reason: string): Promise<void> =>
  change(planId, 'cancel', { reason }, ({ status }) => status === 'cancelled');

/** Leaves out the visit that the plan names as its next one. */
export const skipVisit = (plan: RecurringPlan): Promise<void> =>
  change(
    plan.id,
    'skip',
    { skipDate: plan.nextScheduledDate },
    // A visit that was booked meanwhile moves the date too.
    (now) =>
      now.nextScheduledDate !== plan.nextScheduledDate &&
      (now.totalSkipped ?? 0) > (plan.totalSkipped ?? 0),
  );

async function change(
  planId: string,
  action: 'pause' | 'resume' | 'cancel' | 'skip',
  body: { reason: string } | { skipDate?: string | null } | undefined,
  isDone: (plan: RecurringPlan) => boolean,
): Promise<void> {
  const date = body && 'skipDate' in body ? ` ${body.skipDate}` : '';
  await sendOrFind<unknown, boolean>({
    what: `${action} series ${planId}${date}`,
    send: () => apiClient.post(`${pathOf(planId)}/${action}`, body),
    find: async () => isDone(await getRecurringPlan(planId)),
  });
}
