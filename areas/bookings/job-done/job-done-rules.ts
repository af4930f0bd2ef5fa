/** What the page about a finished job shows, and when. All pure functions. */
import type { TipFacts } from '@/areas/bookings/useTipFacts';
import { isTipWindowExpired, type TipChoiceBounds } from '@/areas/bookings/tips';
import { providerIdentity } from '@/areas/job-state/customer-booking-copy';
import { canReviewStatus, inPhase, isFinishedStatus } from '@/services/bookings/booking-status';
import type { Booking } from '@/services/bookings/booking.types';
import { HOUR_MS, instantOf } from '@/utils/manila-clock';

/**
 * "changed": it ended in another way; "waiting": it isn't confirmed yet; "unknown": it may be; "unavailable": nobody here can
 * find out.
 */
export type ConfirmationCheck =
  'checking' | 'confirmed' | 'changed' | 'waiting' | 'unknown' | 'unavailable';

const isChanged = inPhase('disputed', 'resolved', 'cancelled');
const isNotDone = inPhase('asked', 'taken', 'coming', 'there');

/** What a booking that was read after a lost answer proves; `before` is the one that the customer confirmed. */
export function provenBy(
  now: Booking,
  before: Booking,
): 'confirmed' | 'changed' | 'waiting' | null {
  const isSame =
    now.id === before.id &&
    now.customerId === before.customerId &&
    now.providerId === before.providerId;
  if (!isSame) return null;
  if (canReviewStatus(now.status)) return instantOf(now.confirmedAt) === null ? null : 'confirmed';
  if (now.status === 'completed_by_provider') return 'waiting';
  return isChanged(now.status) ? 'changed' : null;
}

/** Why a job can't be confirmed now; null when it can. */
export function notConfirmableLine(status: string): string | null {
  if (status === 'completed_by_provider') return null;
  if (isFinishedStatus(status)) return 'There is nothing left to confirm on this job.';
  return isNotDone(status)
    ? 'The Service Provider has not finished the job yet.'
    : 'This job can no longer be confirmed here.';
}

const CLOSES_WINDOW = 'Confirming this job or leaving a review closes the problem-report window.';

/** Until when a problem can be reported, in the hours that the job confirms itself after. */
export function problemWindowNotice({ completedAt, autoConfirmAt }: Booking): string {
  const [from, to] = [instantOf(completedAt), instantOf(autoConfirmAt)];
  const hours = from === null || to === null ? 0 : Math.round((to - from) / HOUR_MS);
  return hours < 1
    ? CLOSES_WINDOW
    : `You have ${hours} hours from job completion to report a problem. ${CLOSES_WINDOW}`;
}

/** The Service Provider as one speaks of them: by first name, or by the name of the business. */
export function shortNameOf(booking: Booking | null | undefined): string | null {
  const { personName, displayName } = providerIdentity(booking);
  return personName?.split(/\s+/)[0] ?? displayName;
}

/** Between what a tip may be; null while none may be given. */
export function tipBounds(
  booking: Booking | undefined,
  { tips, wallet, limits }: TipFacts,
): TipChoiceBounds | null {
  if (!booking || !wallet.data || !limits.data || tips.data?.length !== 0) return null;
  const doneAt = booking.completedAt ?? booking.confirmedAt;
  if (isTipWindowExpired(doneAt, limits.data.windowDays)) return null;
  return {
    servicePrice: booking.servicePrice ?? 0,
    walletBalance: wallet.data.availableBalance,
    minCents: limits.data.minCents ?? 0,
    maxCents: limits.data.maxCents ?? 0,
  };
}
