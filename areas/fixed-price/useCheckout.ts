import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useFocusEffect, useRouter } from 'expo-router';
import { useCallback, useRef, useState } from 'react';

import { EXACT_ADDRESS_NEEDED, newBookingOf } from '@/areas/fixed-price/draft';
import { checkoutReturnTarget, openHostedCheckoutUrl } from '@/areas/payments/hosted-checkout';
import { usePaymentHold } from '@/areas/payments/usePaymentHold';
import { Routes } from '@/constants/routes';
import { useIsMounted } from '@/hooks/useIsMounted';
import {
  detailsAskedBy,
  type AccountRequirement,
} from '@/services/account/account-requirements.service';
import {
  createFixedPriceBooking,
  type MadeBooking,
} from '@/services/bookings/fixed-price-booking.service';
import { getErrorMessage } from '@/services/http/error-message';
import { isLostAnswer } from '@/services/http/lost-answer';
import {
  createPaymentIntent,
  type ExternalPaymentMethod,
  getWalletBalance,
  type PaymentMethod,
} from '@/services/payments/payments.service';
import { useBookingStore } from '@/services/requests/booking.store';
import { showToast } from '@/services/toast.service';

const WALLET_FRESH_MS = 30_000;
/** What money and a new booking change elsewhere in the app. */
const TOUCHED = [
  ['wallet'],
  ['walletTransactions'],
  ['bookings'],
  ['activeBookings'],
  ['activeBookingsTotal'],
];

/** What the service wants to know before it takes the money. */
type MissingDetails = { details: readonly AccountRequirement[]; bookingId?: string };

type WalletState = 'checking' | 'failed' | 'short' | 'enough';

export function useCheckout() {
  const router = useRouter();
  const queryClient = useQueryClient();
  const { draft, total, setPaymentMethod, reset } = useBookingStore();
  const hold = usePaymentHold();
  const wallet = useQuery({
    queryKey: ['wallet'],
    queryFn: () => getWalletBalance(),
    staleTime: WALLET_FRESH_MS,
  });

  const [chosen, setChosen] = useState<PaymentMethod | null>(
    draft.paymentMethod === 'wallet' ? 'wallet' : null,
  );
  const [methodError, setMethodError] = useState<string | null>(null);
  const [missing, setMissing] = useState<MissingDetails | null>(null);
  const [isBusy, setBusy] = useState(false);
  const [isDone, setDone] = useState(false);
  const isPaying = useRef(false);
  /**
   * The booking that this checkout created: a further try pays it instead of making another. What it was made of is kept
   * with it, since another service may be chosen on top of this screen.
   */
  const made = useRef<{ from: string; booking: MadeBooking } | null>(null);
  const isMounted = useIsMounted();

  // Whoever comes back from a screen on top may have got the money that was missing.
  useFocusEffect(
    useCallback(() => {
      const staleWallet = { queryKey: ['wallet'], exact: true, stale: true };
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

  const refreshOthers = () => {
    for (const queryKey of TOUCHED) void queryClient.invalidateQueries({ queryKey });
  };

  /** The draft is used up: nothing can be paid twice from it. */
  const leaveFor = (pathname: string, id: string) => {
    made.current = null;
    refreshOthers();
    setDone(true);
    reset();
    if (!isMounted()) return;
    // The steps that led here would tell a payer on the way back to choose and book again.
    if (router.canDismiss()) router.dismissAll();
    router.replace({ pathname, params: { bookingId: id } });
  };

  const payFromWallet = async ({ id, totalAmount }: MadeBooking) => {
    if ((totalAmount ?? 0) > total) {
      // Nobody has agreed to that yet: the payment screen shows the price as it is now.
      showToast('The price has changed. Check it before you pay.', 'warning');
      leaveFor(Routes.CUSTOMER.BOOKING_PAY, id);
      return;
    }
    try {
      await createPaymentIntent(id, 'wallet');
    } catch (error) {
      // Without an answer the money may have been taken: the booking itself has to tell.
      if (!isLostAnswer(error)) throw error;
    }
    leaveFor(Routes.CUSTOMER.BOOKING_CONFIRM, id);
  };

  const payOnHostedPage = async ({ id }: MadeBooking, external: ExternalPaymentMethod) => {
    const returnTo = checkoutReturnTarget();
    const intent = await createPaymentIntent(id, external, undefined, { returnTo });
    if (!isMounted()) return;
    const isOpen = await openHostedCheckoutUrl(intent?.checkoutUrl);
    leaveFor(isOpen ? Routes.CUSTOMER.BOOKING_CONFIRM : Routes.CUSTOMER.BOOKING_PAYMENT_FAILED, id);
  };

  const explain = (error: unknown) => {
    if (!isMounted()) return;
    const details = detailsAskedBy(error, 'pay');
    if (!details) {
      showToast(getErrorMessage(error, 'Something went wrong. Please try again.'), 'error');
      return;
    }
    const id = made.current?.booking.id;
    // The house and street are saved with a booking. Before there is one, the address itself has to be a fuller one.
    if (!id && details.every((detail) => detail === 'house_street')) {
      showToast(EXACT_ADDRESS_NEEDED, 'warning');
    } else {
      setMissing({ details, bookingId: id });
    }
  };

  const handlePay = async () => {
    if (isPaying.current) return;
    if (!method) {
      setMethodError('Please select a payment method to continue.');
      return;
    }
    const booking = newBookingOf(draft);
    if (!booking) {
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
      const from = JSON.stringify(booking);
      if (made.current?.from !== from) made.current = null;
      made.current ??= { from, booking: await createFixedPriceBooking(booking) };
      await (method === 'wallet'
        ? payFromWallet(made.current.booking)
        : payOnHostedPage(made.current.booking, method));
    } catch (error) {
      refreshOthers();
      explain(error);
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
    missing,
    closeMissing: () => setMissing(null),
  };
}

export type Checkout = ReturnType<typeof useCheckout>;
