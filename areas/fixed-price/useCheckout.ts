import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useFocusEffect, useRouter } from 'expo-router';
import { useCallback, useRef, useState } from 'react';

import { useStillNeeded } from '@/areas/account/useStillNeeded';
import { EXACT_ADDRESS_NEEDED, newBookingOf } from '@/areas/fixed-price/draft';
import { checkoutReturnTarget, openHostedCheckoutUrl } from '@/areas/payments/hosted-checkout';
import { usePaymentHold } from '@/areas/payments/usePaymentHold';
import { Routes } from '@/constants/routes';
import { useIsMounted } from '@/hooks/useIsMounted';
import { detailsAskedBy } from '@/services/account/account-requirements.service';
import { bookingListsChanged, bookingPaid } from '@/services/bookings/booking.cache';
import { type Booking, getBookingById } from '@/services/bookings/booking.service';
import {
  createFixedPriceBooking,
  isPastPayment,
  waitsForPayment,
} from '@/services/bookings/fixed-price-booking.service';
import { getErrorCode, getErrorMessage } from '@/services/http/error-message';
import { NotSureYetError, sendUntilSo } from '@/services/http/send-once';
import { payFromWalletOrRecover } from '@/services/payments/payment-recovery.service';
import {
  createPaymentIntent,
  type ExternalPaymentMethod,
  type PaymentMethod,
} from '@/services/payments/payments.service';
import { walletQuery } from '@/services/payments/wallet.cache';
import { useBookingStore } from '@/services/requests/booking.store';
import { showToast } from '@/services/toast.service';

const WALLET_FRESH_MS = 30_000;

type WalletState = 'checking' | 'failed' | 'short' | 'enough';

/** True when the booking was paid already. Nothing is charged before somebody pays on the page. */
const startPayment = ({ id }: Booking, method: ExternalPaymentMethod) =>
  sendUntilSo(
    () => createPaymentIntent(id, method, undefined, { returnTo: checkoutReturnTarget() }),
    async () => isPastPayment(await getBookingById(id)),
  );

export function useCheckout() {
  const router = useRouter();
  const queryClient = useQueryClient();
  const { draft, total, setPaymentMethod, reset } = useBookingStore();
  const hold = usePaymentHold();
  const wallet = useQuery({
    ...walletQuery,
    staleTime: WALLET_FRESH_MS,
  });

  const [chosen, setChosen] = useState<PaymentMethod | null>(
    draft.paymentMethod === 'wallet' ? 'wallet' : null,
  );
  const [methodError, setMethodError] = useState<string | null>(null);
  const stillNeeded = useStillNeeded('pay');
  const [isBusy, setBusy] = useState(false);
  const [isDone, setDone] = useState(false);
  const isPaying = useRef(false);
  /**
   * The booking that this checkout created: a further try pays it instead of making another. What it was made of is kept
   * with it, since another service may be chosen on top of this screen.
   */
  const made = useRef<{ from: string; booking: Booking } | null>(null);
  const isMounted = useIsMounted();

  // Whoever comes back from a screen on top may have got the money that was missing.
  useFocusEffect(
    useCallback(() => {
      const staleWallet = { queryKey: walletQuery.queryKey, exact: true, stale: true };
      void queryClient.refetchQueries(staleWallet, { cancelRefetch: false });
    }, [queryClient]),
  );

  // A method may be switched off while it is chosen.
  const isOffered =
    chosen === 'wallet' || (chosen !== null && hold.enabledExternalMethods.includes(chosen));
  const method = isOffered ? chosen : null;

  const balance = wallet.data?.availableBalance;
  const readWalletState = (): WalletState => {
    if (wallet.isPending) return 'checking';
    if (wallet.isError || typeof balance !== 'number') return 'failed';
    return balance < total ? 'short' : 'enough';
  };
  const walletState = readWalletState();

  const choose = (next: PaymentMethod) => {
    setChosen(next);
    setPaymentMethod(next);
    setMethodError(null);
    if (next === 'wallet' && walletState === 'failed') void wallet.refetch();
  };

  /** The draft is used up: nothing can be paid twice from it. */
  const leaveFor = (pathname: string, id: string) => {
    made.current = null;
    void bookingPaid(queryClient, id);
    setDone(true);
    reset();
    if (!isMounted()) return;
    // The steps that led here would tell a payer on the way back to choose and book again.
    if (router.canDismiss()) router.dismissAll();
    router.replace({ pathname, params: { bookingId: id } });
  };

  const payFromWallet = async (booking: Booking) => {
    try {
      const isDearer =
        (booking.totalAmount ?? 0) > total ||
        (await payFromWalletOrRecover(booking)).status === 'repriced';
      // Nobody has agreed to that yet: the payment screen shows the price as it is now.
      if (isDearer) {
        showToast('The price has changed. Check it before you pay.', 'warning');
        leaveFor(Routes.CUSTOMER.BOOKING_PAY, booking.id);
        return;
      }
    } catch (error) {
      // The money may still be taken: the result page keeps looking.
      if (!(error instanceof NotSureYetError)) throw error;
    }
    leaveFor(Routes.CUSTOMER.BOOKING_CONFIRM, booking.id);
  };

  const payOnHostedPage = async (booking: Booking, external: ExternalPaymentMethod) => {
    const intent = await startPayment(booking, external);
    if (!isMounted()) return;
    const isOpen = intent === true || (await openHostedCheckoutUrl(intent.checkoutUrl));
    leaveFor(
      isOpen ? Routes.CUSTOMER.BOOKING_CONFIRM : Routes.CUSTOMER.BOOKING_PAYMENT_FAILED,
      booking.id,
    );
  };

  const pay = async (booking: Booking, by: PaymentMethod) => {
    if (!waitsForPayment(booking)) leaveFor(Routes.CUSTOMER.BOOKING_CONFIRM, booking.id);
    else if (by === 'wallet') await payFromWallet(booking);
    else await payOnHostedPage(booking, by);
  };

  const handleFailure = (error: unknown) => {
    const id = made.current?.booking.id;
    if (id && getErrorCode(error) === 'PAYMENT_ALREADY_ATTEMPTED') {
      leaveFor(Routes.CUSTOMER.BOOKING_CONFIRM, id);
      return;
    }
    void (id ? bookingPaid(queryClient, id) : bookingListsChanged(queryClient));
    if (!isMounted()) return;
    const details = detailsAskedBy(error, 'pay');
    // The house and street are saved with a booking. Before there is one, the address itself has to be a fuller one.
    if (!id && details?.every((detail) => detail === 'house_street')) {
      showToast(EXACT_ADDRESS_NEEDED, 'warning');
    } else if (!stillNeeded.askedBy(error, id)) {
      showToast(getErrorMessage(error, 'Something went wrong. Please try again.'), 'error');
    }
  };

  const handlePay = async () => {
    if (isPaying.current) return;
    if (!method) {
      setMethodError('Please select a payment method to continue.');
      return;
    }
    const wanted = newBookingOf(draft);
    if (!wanted) {
      showToast('Booking details are incomplete. Please go back and complete all fields.', 'error');
      return;
    }
    if (method === 'wallet' && walletState !== 'enough') {
      showToast(
        walletState === 'short'
          ? 'Your wallet is too low for this booking. Nothing was charged.'
          : 'We could not verify your wallet balance. Please wait a moment and try again.',
        'warning',
      );
      return;
    }

    isPaying.current = true;
    setBusy(true);
    try {
      const from = JSON.stringify(wanted);
      if (made.current?.from !== from) made.current = null;
      made.current ??= { from, booking: await createFixedPriceBooking(wanted, total) };
      await pay(made.current.booking, method);
    } catch (error) {
      handleFailure(error);
    }
    isPaying.current = false;
    setBusy(false);
  };

  return {
    hold,
    method,
    methodError,
    choose,
    /** Only of interest while the wallet is to pay. */
    wallet: method === 'wallet' ? walletState : null,
    balance: balance ?? 0,
    handlePay: () => void handlePay(),
    isBusy,
    isDone,
    stillNeeded,
  };
}

export type Checkout = ReturnType<typeof useCheckout>;
