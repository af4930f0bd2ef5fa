/** Money that the service moves for the user. Amounts are whole centavos. */
import { apiClient } from '@/services/http/api-client.service';
import { answerData } from '@/services/http/service-answer';
import { pathSegment } from '@/utils/path-segment';

export type ExternalPaymentMethod = 'card' | 'gcash' | 'maya' | 'qrph';
export type PaymentMethod = 'wallet' | ExternalPaymentMethod;

/** The terms that a customer saw when they agreed to pay a booking from the wallet. */
interface WalletConsent {
  expectedTotalAmount: number;
  payableRevision: string | null;
}

export interface PaymentIntent {
  /** The hosted page to pay on; none for a payment from the wallet. */
  checkoutUrl?: string | null;
}

export interface WalletTopUpStart {
  paymentIntent?: PaymentIntent | null;
  checkoutUrl?: string | null;
}

/** One payment on a hosted page. */
export interface PaymentAttempt {
  status?: string | null;
  /** Staff look at this payment, whatever its status. */
  needsReview?: boolean | null;
  /** "booking"; anything else is a top-up of the wallet. */
  kind?: string | null;
  bookingId?: string | null;
  amount?: number | null;
}

export interface WalletBalance {
  availableBalance: number;
  pendingBalance: number;
}

type StartOptions = {
  /** Where the hosted page sends the customer back to. */
  returnTo?: string;
};

const returning = (options?: StartOptions) =>
  options?.returnTo ? { returnTo: options.returnTo } : {};

/** Starts the payment of a booking. A payment from the wallet is made when this resolves. */
export const createPaymentIntent = async (
  bookingId: string,
  paymentMethod: PaymentMethod,
  walletConsent?: WalletConsent,
  options?: StartOptions,
): Promise<PaymentIntent> =>
  answerData(
    await apiClient.post('/api/v1/payments/intent', {
      bookingId,
      paymentMethod,
      ...(walletConsent ? { walletConsent } : {}),
      ...returning(options),
    }),
  );

export const getPaymentAttempt = async (attemptId: string): Promise<PaymentAttempt> =>
  answerData(await apiClient.get(`/api/v1/payments/attempts/${pathSegment(attemptId)}`));

/** Of an account with two wallets the one that is named. Anything else, a query's context too, names none. */
export async function getWalletBalance(walletType?: unknown): Promise<WalletBalance> {
  const isNamed = walletType === 'customer' || walletType === 'provider';
  return answerData(
    await apiClient.get('/api/v1/wallet', isNamed ? { params: { walletType } } : undefined),
  );
}

export const topUpWallet = async (
  amount: number,
  paymentMethod: ExternalPaymentMethod,
  options?: StartOptions,
): Promise<WalletTopUpStart> =>
  answerData(
    await apiClient.post('/api/v1/wallet/top-up', {
      amount,
      paymentMethod,
      ...returning(options),
    }),
  );
