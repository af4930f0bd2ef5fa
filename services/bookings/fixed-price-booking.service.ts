/**
 * A booking at a fixed price, from the first press on Pay until it is paid. The service can't tell a repeated send from a
 * second wish, so the app does: bookings for one service at one time, made since that press, came from it.
 */
import {
  cancelUnpaidBooking,
  createBooking,
  getBookingById,
} from '@/services/bookings/booking.service';
import {
  isCancelledStatus,
  isPaidOrLater,
  pendingPaymentState,
} from '@/services/bookings/booking-status';
import type { Booking, NewBooking } from '@/services/bookings/booking.types';
import { bookingsMadeSince } from '@/services/bookings/recent-bookings';
import { closePress, openPresses, openSince, sendOrFind } from '@/services/http/send-or-find';
import { instantOf } from '@/utils/manila-clock';

/** A send that ran out of time may still make its booking after the next one was paid. */
const LATE_TWIN_MS = 30_000;

type Appointment = Pick<Booking, 'subcategoryId' | 'scheduledAt'>;

const PRESS = 'book ';
const pressFor = ({ subcategoryId, scheduledAt }: Appointment) =>
  `${PRESS}${subcategoryId} ${instantOf(scheduledAt)}`;

/** It was paid, or it ended. */
export const isPastPayment = ({ status }: Booking): boolean =>
  isPaidOrLater(status) || isCancelledStatus(status);

/** Nothing was paid for it, nor is being paid. */
export const waitsForPayment = (booking: Booking): boolean =>
  !isPastPayment(booking) &&
  pendingPaymentState({ booking, timePassed: false, attemptRefused: false }) === 'pay';

/** What came from this press since it was first made. */
async function findSent(press: string, since: number): Promise<Booking[]> {
  const bookings = await bookingsMadeSince(since);
  return bookings.filter(
    (booking) => booking.bookingType === 'fixed_price' && pressFor(booking) === press,
  );
}

/** Whether paying `found` would bring what is wanted now: it may have been sent before something was changed. */
const isSame = (found: Booking, wanted: NewBooking, total: number): boolean =>
  found.address === wanted.address &&
  found.description === wanted.description &&
  (found.totalAmount ?? total) === total;

/**
 * The booking to pay, new or sent before. One that doesn't wait for payment any more is given back too: somebody who books
 * again because the app was closed while it paid must not pay twice.
 */
export const createFixedPriceBooking = (wanted: NewBooking, total: number): Promise<Booking> =>
  sendOrFind({
    what: pressFor(wanted),
    send: () => createBooking(wanted),
    find: async (since) => {
      const sent = await findSent(pressFor(wanted), since);
      return (
        sent.find((booking) => !waitsForPayment(booking)) ??
        sent.find((booking) => isSame(booking, wanted, total)) ??
        null
      );
    },
    goesOn: true,
  });

/** Ends the press that led to this paid booking, and cancels what its repeated sends left unpaid. */
export async function closeFixedPriceBooking(paid: Booking, onCancelled: () => void) {
  const press = pressFor(paid);
  if (openSince(press) === null) return;
  await cancelTwins(press, onCancelled);
  await new Promise((resolve) => setTimeout(resolve, LATE_TWIN_MS));
  await cancelTwins(press, onCancelled);
  closePress(press);
}

/**
 * For an app started anew: it may have been closed before the twins of a paid booking were cancelled. The presses stay
 * open, since the customer may not know yet that they succeeded.
 */
export async function cancelLeftTwins(onCancelled: () => void): Promise<void> {
  for (const press of openPresses(PRESS)) await cancelTwins(press, onCancelled);
}

async function cancelTwins(press: string, onCancelled: () => void): Promise<void> {
  const sent = await findSent(press, openSince(press) ?? Date.now());
  if (!sent.some(({ status }) => isPaidOrLater(status))) return;
  for (const { id } of sent.filter(waitsForPayment)) {
    await sendOrFind({
      what: `cancel ${id}`,
      send: () => cancelUnpaidBooking(id),
      find: async () => !waitsForPayment(await getBookingById(id)),
    });
    onCancelled();
  }
}
