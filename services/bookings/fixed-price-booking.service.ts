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
import { closePress, openSince, sendOrFind } from '@/services/http/send-or-find';
import { instantOf } from '@/utils/manila-clock';

/** A send that ran out of time may still make its booking after the next one was paid. */
const LATE_TWIN_MS = 30_000;

type Appointment = Pick<Booking, 'subcategoryId' | 'scheduledAt'>;

const pressFor = ({ subcategoryId, scheduledAt }: Appointment) =>
  `book ${subcategoryId} ${instantOf(scheduledAt)}`;

/** It was paid, or it ended. */
export const isPastPayment = ({ status }: Booking): boolean =>
  isPaidOrLater(status) || isCancelledStatus(status);

/** Nothing was paid for it, nor is being paid. */
export const waitsForPayment = (booking: Booking): boolean =>
  !isPastPayment(booking) &&
  pendingPaymentState({ booking, timePassed: false, attemptRefused: false }) === 'pay';

async function findSent(appointment: Appointment, since: number): Promise<Booking[]> {
  const bookings = await bookingsMadeSince(since);
  return bookings.filter(
    (booking) =>
      booking.bookingType === 'fixed_price' && pressFor(booking) === pressFor(appointment),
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
      const sent = await findSent(wanted, since);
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
  const since = openSince(press);
  if (since === null) return;
  await cancelTwins(paid, since, onCancelled);
  await new Promise((resolve) => setTimeout(resolve, LATE_TWIN_MS));
  await cancelTwins(paid, since, onCancelled);
  closePress(press);
}

async function cancelTwins(paid: Booking, since: number, onCancelled: () => void): Promise<void> {
  const sent = await findSent(paid, since);
  for (const { id } of sent.filter((one) => one.id !== paid.id && waitsForPayment(one))) {
    await sendOrFind({
      what: `cancel ${id}`,
      send: () => cancelUnpaidBooking(id),
      find: async () => !waitsForPayment(await getBookingById(id)),
    });
    onCancelled();
  }
}
