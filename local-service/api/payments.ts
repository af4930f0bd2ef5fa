import { randomUUID } from 'node:crypto';
import { z } from 'zod';

import { advance, isPaid } from '../bookings';
import { type Call, notFound, pageOf, Refusal, type Routes } from '../routes';
import { move, payFromWallet, told, walletOf } from '../wallet';
import type { PaymentAttempt } from '../world';
import { bookingOf } from './requests';

// Nothing answers there: whoever tries the app closes the page, and the payment goes through by itself.
const CHECKOUT_PAGE = 'https://checkout.example.com/pay/';
const Method = z.enum(['card', 'gcash', 'maya', 'qrph']);

/** Opens a payment page; the money arrives a moment later. */
function startCheckout(call: Call, amount: number, bookingId: string | null): string {
  const { world } = call;
  const accountId = call.account().id;
  const attempt: PaymentAttempt = {
    id: randomUUID(),
    accountId,
    bookingId,
    amount,
    status: 'pending',
  };
  world.paymentAttempts.set(attempt.id, attempt);
  world.later(world.settings.hostedPaymentMs, () => {
    const booking = world.bookings.get(bookingId ?? '');
    if (booking && booking.status !== 'payment_pending') {
      attempt.status = 'needs_review';
      return;
    }
    attempt.status = 'succeeded';
    if (!booking) {
      move(world, accountId, { type: 'topup', amount, description: 'Money added' });
      return;
    }
    booking.paymentIntentId = attempt.id;
    advance(world, booking, 'paid');
    told(world, booking);
  });
  return CHECKOUT_PAGE + attempt.id;
}

export const paymentRoutes: Routes = {
  'GET /wallet': (call) => {
    const { available, pending } = walletOf(call.world, call.account().id);
    return { data: { availableBalance: available, pendingBalance: pending } };
  },

  'GET /wallet/transactions': (call) => {
    const { entries } = walletOf(call.world, call.account().id);
    const { group } = call.query;
    const { items, meta } = pageOf(
      group ? entries.filter((entry) => entry.type === group) : entries,
      call.query,
    );
    const { page, total, totalPages } = meta;
    return { data: items, pagination: { page, total, totalPages } };
  },

  'POST /wallet/top-up': (call) => {
    const { amount } = call.read(
      z.object({ amount: z.number().int().min(10_000), paymentMethod: Method }),
    );
    return { data: { paymentIntent: { checkoutUrl: startCheckout(call, amount, null) } } };
  },

  'POST /payments/intent': (call) => {
    const { bookingId, paymentMethod, walletConsent } = call.read(
      z.object({
        bookingId: z.string(),
        paymentMethod: z.union([z.literal('wallet'), Method]),
        walletConsent: z.object({ expectedTotalAmount: z.number() }).optional(),
      }),
    );
    const booking = bookingOf(call, bookingId);
    if (booking.customerId !== call.account().id) throw notFound('Booking');
    if (isPaid(booking))
      throw new Refusal(409, 'BOOKING_ALREADY_PAID', 'This booking is paid already.');
    if (booking.status !== 'payment_pending') {
      throw new Refusal(409, 'BOOKING_NOT_PAYABLE', 'This booking can not be paid now.');
    }
    const total = booking.totalAmount ?? 0;
    if (paymentMethod === 'wallet') {
      if (walletConsent && walletConsent.expectedTotalAmount !== total) {
        throw new Refusal(409, 'TOTAL_CHANGED', 'The total has changed. Check it again.');
      }
      payFromWallet(call.world, booking);
      return { data: {} };
    }
    booking.paymentMethod = paymentMethod;
    booking.overduePaymentEvidence = 'attempted';
    return { data: { checkoutUrl: startCheckout(call, total, booking.id) } };
  },

  'GET /payments/attempts/:id': (call) => {
    const attempt = call.world.paymentAttempts.get(call.params.id ?? '');
    if (!attempt || attempt.accountId !== call.account().id) throw notFound('Payment');
    const { status, bookingId, amount } = attempt;
    return {
      data: {
        status,
        needsReview: status === 'needs_review',
        kind: bookingId ? 'booking' : 'wallet_topup',
        ...(bookingId ? { bookingId } : {}),
        amount,
      },
    };
  },
};
