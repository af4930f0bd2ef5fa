import { useIsMutating, useMutation, useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef } from 'react';

import { WALLET_TERMS_REVIEW } from '@/areas/bookings/pay/wallet-terms-copy';
import { pendingPaymentState } from '@/areas/job-state/customer-booking-copy';
import { checkoutReturnTarget, openHostedCheckoutUrl } from '@/areas/payments/hosted-checkout';
import { useIsMounted } from '@/hooks/useIsMounted';
import { bookingKeys, bookingPaid, showBooking } from '@/services/bookings/booking.cache';
import { type Booking, getBookingById } from '@/services/bookings/booking.service';
import { NO_CONNECTION_MESSAGE } from '@/services/http/error-message';
import {
  describePaymentProblem,
  isWalletPayableTermsChanged,
  payFromWalletOrRecover,
  type PaymentProblem,
  type WalletPaymentOutcome,
} from '@/services/payments/payment-recovery.service';
import {
  createPaymentIntent,
  type ExternalPaymentMethod,
  type PaymentMethod,
} from '@/services/payments/payments.service';
import { isSignedInAs } from '@/services/session/signed-in-account';
import { showToast } from '@/services/toast.service';
import { markStale } from '@/utils/mark-stale';

type Press = { seen: Booking; method: PaymentMethod };

/** How a press on Pay can end, told only while the same customer is still on the screen. */
type Ends = {
  onPaid: () => void;
  /** The booking has gone on, by whatever way. */
  onMovedOn: () => void;
  /** It costs something else by now than what was agreed to. */
  onTermsChanged: () => void;
  onProblem: (problem: PaymentProblem) => void;
};

const canStillBePaid = (booking: Booking): boolean =>
  booking.status === 'payment_pending' &&
  pendingPaymentState({ booking, timePassed: false, attemptRefused: false }) === 'pay';

const costsTheSame = (seen: Booking, now: Booking): boolean =>
  seen.totalAmount === now.totalAmount && seen.walletPayableRevision === now.walletPayableRevision;

/** The press that pays a booking: one at a time, and never a second time while the first may have gone through. */
export function usePayPress(bookingId: string, ownerId: string | null, ends: Ends) {
  const queryClient = useQueryClient();
  const isMounted = useIsMounted();
  const isSameCustomer = () => isSignedInAs(ownerId);
  const isCurrent = () => isMounted() && isSameCustomer();

  const hasOpenedCheckout = useRef(false);
  const recovery = useRef<AbortController | null>(null);
  useEffect(() => () => recovery.current?.abort(), []);

  /** A payment page was opened before: what became of it is looked up before anything more is paid. */
  async function isStillPayable(seen: Booking): Promise<boolean> {
    const now = await getBookingById(bookingId).catch(() => null);
    if (!isCurrent()) return false;
    if (!now) {
      showToast(NO_CONNECTION_MESSAGE, 'error');
      return false;
    }
    await showBooking(queryClient, now, isCurrent);
    if (!canStillBePaid(now)) return false;
    if (costsTheSame(seen, now)) return true;
    showToast(WALLET_TERMS_REVIEW, 'warning');
    return false;
  }

  async function payOnHostedPage(method: ExternalPaymentMethod): Promise<void> {
    const { checkoutUrl } = await createPaymentIntent(bookingId, method, undefined, {
      returnTo: checkoutReturnTarget(),
    });
    if (!isCurrent()) return;
    if (await openHostedCheckoutUrl(checkoutUrl)) hasOpenedCheckout.current = true;
    else if (isCurrent()) showToast('Could not open the payment page. Please try again.', 'error');
  }

  async function payFromWallet(seen: Booking): Promise<void> {
    recovery.current = new AbortController();
    const outcome = await payFromWalletOrRecover(bookingId, seen, recovery.current.signal);
    if (outcome.booking && isCurrent()) {
      if (outcome.status === 'updated') ends.onMovedOn();
      await showBooking(queryClient, outcome.booking, isCurrent);
    }
    if (isSameCustomer()) await tellOthers(outcome);
    if (!isCurrent()) return;
    if (outcome.status === 'paid') ends.onPaid();
    if (outcome.status === 'unknown') ends.onProblem('connection');
  }

  async function tellOthers({ status }: WalletPaymentOutcome): Promise<void> {
    const { booking, requestStatus } = bookingKeys(bookingId);
    if (status === 'pending') await markStale(queryClient, [requestStatus]);
    else if (status !== 'unknown') void bookingPaid(queryClient, bookingId);
    else {
      // Here nothing more can be paid; once this screen was left, the one below shows what is so by now.
      const refetchType = isMounted() ? 'none' : 'active';
      await queryClient.invalidateQueries({ queryKey: booking, exact: true, refetchType });
    }
  }

  // One for the booking, also on a screen that was left while it paid.
  const mutationKey = ['pay-booking', bookingId];
  const { mutate } = useMutation({
    mutationKey,
    mutationFn: async ({ seen, method }: Press) => {
      if (hasOpenedCheckout.current && !(await isStillPayable(seen))) return;
      await (method === 'wallet' ? payFromWallet(seen) : payOnHostedPage(method));
    },
    onError: (failure) => {
      if (!isCurrent()) return;
      if (isWalletPayableTermsChanged(failure)) ends.onTermsChanged();
      else ends.onProblem(describePaymentProblem(failure));
    },
  });
  return {
    isPaying: useIsMutating({ mutationKey }) > 0,
    pay: (press: Press) => {
      if (isSameCustomer() && queryClient.isMutating({ mutationKey }) === 0) mutate(press);
    },
  };
}
