import { createHash } from 'node:crypto';

import type { Booking, BookingStatus } from '@/services/bookings/booking.types';
import type { RequestStage } from '@/services/requests/job-request.types';

import { displayName, type ProviderRecord } from './providers';
import { Refusal } from './routes';
import type { Account, World } from './world';

const AUTO_CONFIRM_MS = 24 * 60 * 60_000;

interface Invitation {
  providerId: string;
  viewedAt: string | null;
  /** The Service Provider said no to this request. */
  passedAt: string | null;
  /** The latest in which they were asked. */
  round: number;
}

export interface BookingRecord extends Booking {
  customerId: string;
  createdAt: string;
  clientRequestId: string | null;
  round: number;
  roundOpenedAt: string;
  invited: Invitation[];
  mediaIds: string[];
  /** The account behind `performerStaffId`, as long as it belongs to the team. */
  performerUserId?: string | null;
  /** When it took its last step; none for what the service was started with. */
  steppedAt?: number;
  /** Centavos that the customer got back. */
  refunded?: number;
}

const CANCELLED: BookingStatus[] = [
  'cancelled_by_customer',
  'cancelled_by_provider',
  'cancelled_by_admin',
];

/** Where a booking may go from each status: it never moves off this road. */
const ROAD: Partial<Record<BookingStatus, BookingStatus[]>> = {
  requested: ['quoted', ...CANCELLED],
  quoted: ['requested', 'payment_pending', 'paid', ...CANCELLED],
  pending: ['matched', 'payment_pending', ...CANCELLED],
  matched: ['payment_pending', 'paid', ...CANCELLED],
  payment_pending: ['paid', ...CANCELLED],
  paid: ['provider_en_route', ...CANCELLED],
  provider_en_route: ['provider_arrived', ...CANCELLED],
  provider_arrived: ['in_progress', 'disputed', ...CANCELLED],
  in_progress: ['completed_by_provider', 'disputed'],
  completed_by_provider: ['confirmed', 'disputed'],
  confirmed: ['payout_ready'],
  payout_ready: ['paid_out'],
  paid_out: [],
  disputed: ['resolved'],
  resolved: [],
  cancelled_by_customer: [],
  cancelled_by_provider: [],
  cancelled_by_admin: [],
};

const PAID: BookingStatus[] = [
  'paid',
  'provider_en_route',
  'provider_arrived',
  'in_progress',
  'completed_by_provider',
  'confirmed',
  'payout_ready',
  'paid_out',
  'disputed',
  'resolved',
];

export const isOpenRequest = ({ status }: Booking) => status === 'requested' || status === 'quoted';
export const isPaid = ({ status }: Booking) => PAID.includes(status);
/** And nobody has disputed it. */
export const isWorkDone = ({ status }: Booking) =>
  ['completed_by_provider', 'confirmed', 'payout_ready', 'paid_out'].includes(status);
export const isCancelled = ({ status }: Booking) => CANCELLED.includes(status);

export const NO_SHOW = 'provider_no_show';

type StepNotice = { to: 'customerId' | 'providerUserId'; type: string; title: string };

/** Who is told of a step in words; both sides hear of each in any case. */
const STEP_NOTICES: Partial<Record<BookingStatus, StepNotice>> = {
  paid: { to: 'customerId', type: 'booking_confirmed', title: 'Your booking is confirmed' },
  provider_en_route: {
    to: 'customerId',
    type: 'provider_en_route',
    title: 'Your Service Provider is on the way',
  },
  provider_arrived: {
    to: 'customerId',
    type: 'provider_arrived',
    title: 'Your Service Provider is there',
  },
  in_progress: { to: 'customerId', type: 'job_started', title: 'The work has begun' },
  completed_by_provider: {
    to: 'customerId',
    type: 'job_completed',
    title: 'The job is done. Please check and confirm it',
  },
  cancelled_by_provider: {
    to: 'customerId',
    type: 'provider_cancelled',
    title: 'Your Service Provider cancelled',
  },
  cancelled_by_customer: {
    to: 'providerUserId',
    type: 'customer_cancelled',
    title: 'The customer cancelled',
  },
  confirmed: {
    to: 'providerUserId',
    type: 'payment_released',
    title: 'Your money is ready to withdraw',
  },
};

/** The customer has reported it, so the other side is the one to tell. */
const NO_SHOW_NOTICE: StepNotice = {
  to: 'providerUserId',
  type: 'booking_cancelled',
  title: 'The customer reported that you did not come',
};

/** Moves a booking one step, and tells those whom it concerns. */
export function advance(
  world: World,
  booking: BookingRecord,
  status: BookingStatus,
  cancellationReason: string | null = null,
): void {
  if (!ROAD[booking.status]?.includes(status)) {
    const message = `This job cannot transition from ${booking.status} to ${status}.`;
    throw new Refusal(409, 'booking_status_changed', message);
  }
  booking.status = status;
  booking.steppedAt = Date.now();
  const now = new Date().toISOString();
  if (status === 'paid') booking.escrowStatus = 'held';
  if (status === 'completed_by_provider') {
    booking.completedAt = now;
    booking.autoConfirmAt = new Date(Date.now() + AUTO_CONFIRM_MS).toISOString();
    booking.disputeDeadlineAt = booking.autoConfirmAt;
  }
  if (status === 'confirmed') {
    booking.confirmedAt = now;
    booking.disputeDeadlineAt = now;
    booking.escrowStatus = 'released';
  }
  if (isCancelled(booking)) booking.cancellationReason = cancellationReason;
  tellBoth(world, booking);
  const notice = cancellationReason === NO_SHOW ? NO_SHOW_NOTICE : STEP_NOTICES[status];
  if (notice) notifyOf(world, booking, booking[notice.to], notice);
  if (isCancelled(booking))
    notifyOf(world, booking, booking.performerUserId, {
      type: 'booking_cancelled',
      title: 'Your job was cancelled',
    });
}

/** Tells somebody about a booking, if there is anybody. */
export function notifyOf(
  world: World,
  { id, serviceName }: BookingRecord,
  accountId: string | null | undefined,
  { type, title }: { type: string; title: string },
): void {
  if (accountId) world.notify(accountId, type, title, `${serviceName}.`, { bookingId: id });
}

export function tellBoth(world: World, booking: BookingRecord): void {
  world.emit(booking.customerId, 'request:updated', { bookingId: booking.id });
  for (const worker of [booking.providerUserId, booking.performerUserId])
    if (worker) world.emit(worker, 'request:updated', { bookingId: booking.id });
}

export function stageOf(world: World, booking: BookingRecord): RequestStage {
  if (booking.status === 'payment_pending') return 'payment_pending';
  if (isPaid(booking)) return 'booked';
  if (!isOpenRequest(booking)) return 'closed';
  if (world.liveQuotes(booking.id).length > 0) return 'quote_ready';
  if (booking.round > 1) return 'reopened';
  return booking.invited.length === 0 ? 'no_pros' : 'waiting';
}

/** A booking tells its stage only as long as it is a request. */
const requestStageOf = (world: World, booking: BookingRecord): RequestStage | null =>
  booking.bookingType === 'quote_based' && !isPaid(booking) ? stageOf(world, booking) : null;

/** Names what a booking costs: whoever pays from the wallet says that they saw it. */
export const payableRevision = ({ id, totalAmount, sukiDiscount, serviceFee }: Booking) =>
  createHash('sha256').update([id, totalAmount, sukiDiscount, serviceFee].join()).digest('hex');

/** Only who has got a paid job learns where exactly it is. */
const isAddressHidden = (booking: BookingRecord, viewerId: string): boolean =>
  booking.customerId !== viewerId && !isPaid(booking) && !booking.escrowStatus;

/** The booking as the app of this account reads it. */
export function shownBooking(world: World, booking: BookingRecord, viewerId: string): Booking {
  const {
    clientRequestId: _,
    round: __,
    roundOpenedAt: ___,
    invited: ____,
    mediaIds: _____,
    steppedAt: ______,
    performerUserId: _______,
    refunded: ________,
    ...shown
  } = booking;
  return {
    ...shown,
    ...(isAddressHidden(booking, viewerId)
      ? { addressHidden: true, address: null, latitude: null, longitude: null }
      : {}),
    ...(booking.status === 'payment_pending'
      ? { walletPayableRevision: payableRevision(booking) }
      : {}),
    requestStage: requestStageOf(world, booking),
    openQuoteCount: world.liveQuotes(booking.id).length,
    // Whether an unpaid booking was paid after all is looked into once its time has passed.
    overduePaymentEvidence:
      booking.payBy && Date.parse(booking.payBy) <= Date.now()
        ? booking.overduePaymentEvidence
        : null,
    serverTime: new Date().toISOString(),
  };
}

/** What the record of every booking begins with. */
export const begunAt = (createdAt: string) => ({
  createdAt,
  clientRequestId: null,
  round: 1,
  roundOpenedAt: createdAt,
  invited: [],
  mediaIds: [],
});

/** Whose business a booking is: the customer, the Service Provider who has it, and their team member. */
export const isPartOf = ({ id }: Account, booking: BookingRecord) =>
  [booking.customerId, booking.providerUserId, booking.performerUserId].includes(id);

export function giveTo(booking: BookingRecord, provider: ProviderRecord): void {
  booking.providerId = provider.id;
  booking.providerUserId = provider.userId;
  booking.providerName = displayName(provider);
  booking.providerDisplayName = displayName(provider);
  booking.providerPersonName = provider.personName;
  booking.providerAvatarUrl = provider.photoUrl ?? null;
}

export const fullName = ({ firstName, lastName }: Account) =>
  [firstName, lastName].filter(Boolean).join(' ');

/** Ends a request for everybody who was asked. */
export function closeRequest(world: World, booking: BookingRecord): void {
  for (const quote of world.liveQuotes(booking.id)) {
    quote.status = 'expired';
    const body = `The customer closed the request for ${booking.serviceName}.`;
    const data = { bookingId: booking.id };
    if (quote.providerUserId)
      world.notify(quote.providerUserId, 'job_request_cancelled', 'Request closed', body, data);
  }
  tellInvited(world, booking, 'cancelled');
}

/** Tells the Service Providers who were asked that they can't quote any more. */
export function tellInvited(
  world: World,
  booking: BookingRecord,
  reason: 'cancelled' | 'taken',
): void {
  for (const { providerId } of booking.invited) {
    const provider = world.providers.find((item) => item.id === providerId);
    if (provider)
      world.emit(provider.userId, 'job_request:closed', { bookingId: booking.id, reason });
  }
}
