import { randomUUID } from 'node:crypto';
import { z } from 'zod';

import type { WalletGroup } from '@/services/payments/payments.service';

import { advance, isPaid, payableRevision } from '../bookings';
import { page, PAYMENT_PAGE } from '../foreign-pages';
import { EXTERNAL_METHODS } from '../payment-methods';
import { type Call, notFound, paged, Refusal, type Routes } from '../routes';
import { move, payFromWallet, told, walletOf } from '../wallet';
import type { PaymentAttempt, World } from '../world';
import { bookingOf } from './requests';

// Nothing answers there. While the app is developed, it opens the local page in its place.
const CHECKOUT_PAGE = 'https://checkout.example.com/pay/';
const PROMO = { code: 'SALAMAT10', percent: 10 };
const Method = z.enum(EXTERNAL_METHODS);

/** Opens a payment page, in place of any other for the same thing; how it ends shows a moment later. */
function startCheckout(call: Call, amount: number, bookingId: string | null): string {
  const { world } = call;
  const accountId = call.account().id;
  closePages(world, accountId, bookingId);
  const attempt: PaymentAttempt = {
    id: randomUUID(),
    accountId,
    bookingId,
    amount,
    status: 'pending',
  };
  world.paymentAttempts.set(attempt.id, attempt);
  world.later(world.settings.hostedPaymentMs, () => {
    if (attempt.status !== 'pending') return;
    const booking = world.bookings.get(bookingId ?? '');
    if (!world.settings.hostedPaymentSucceeds) {
      attempt.status = 'expired';
      // It can be paid in another way now.
      if (booking)
        Object.assign(booking, {
          paymentMethod: null,
          paymentIntentId: null,
          overduePaymentEvidence: 'no_attempt',
        });
      return;
    }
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
  const localPage = `${call.origin}/api/v1/payments/local-page`;
  return `${CHECKOUT_PAGE}${attempt.id}?${new URLSearchParams({ 'local-page': localPage })}`;
}

/** Those for a booking, or with null those for money that was to be added to the wallet. */
function closePages(world: World, accountId: string, bookingId: string | null): void {
  for (const attempt of world.paymentAttempts.values()) {
    const isMeant = attempt.accountId === accountId && attempt.bookingId === bookingId;
    if (isMeant && attempt.status === 'pending') attempt.status = 'expired';
  }
}

const askedWallet = (call: Call) =>
  walletOf(
    call.world,
    call.account().id,
    call.query.walletType === 'provider' ? 'provider' : 'customer',
  );

/** The types of entries that people ask for together. */
const GROUPS: Readonly<Record<string, readonly string[]>> = {
  topup: ['topup'],
  payment: ['payment', 'tip'],
  refund: ['refund'],
} satisfies Record<WalletGroup, readonly string[]>;

export const paymentRoutes: Routes = {
  'GET /wallet': (call) => {
    const { available, pending } = askedWallet(call);
    return { data: { availableBalance: available, pendingBalance: pending } };
  },

  'GET /wallet/transactions': (call) => {
    const { entries } = askedWallet(call);
    const group = GROUPS[call.query.group ?? ''];
    return paged(group ? entries.filter(({ type }) => group.includes(type)) : entries, call);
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
        walletConsent: z
          .object({ expectedTotalAmount: z.number(), payableRevision: z.string().nullable() })
          .optional(),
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
      const isAgreed =
        !walletConsent ||
        (walletConsent.expectedTotalAmount === total &&
          walletConsent.payableRevision === payableRevision(booking));
      if (!isAgreed)
        throw new Refusal(409, 'PAYABLE_TERMS_CHANGED', 'The price has changed. Check it again.');
      payFromWallet(call.world, booking);
      closePages(call.world, booking.customerId, booking.id);
      return { data: {} };
    }
    booking.paymentMethod = paymentMethod;
    booking.overduePaymentEvidence = 'attempted';
    return { data: { checkoutUrl: startCheckout(call, total, booking.id) } };
  },

  'GET /payments/local-page': () => page(PAYMENT_PAGE),

  'POST /promo-codes/validate': (call) => {
    call.account();
    const { code, bookingAmountPhp } = call.read(
      z.object({ code: z.string(), bookingAmountPhp: z.number().positive() }),
    );
    if (code !== PROMO.code)
      throw new Refusal(404, 'PROMO_NOT_FOUND', 'This promo code is not valid.');
    const discountCentavos = Math.round(bookingAmountPhp * PROMO.percent);
    return { data: { code, discountCentavos } };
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
