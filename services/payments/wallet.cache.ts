/** What the query cache holds of wallets. */
import { queryOptions, type QueryClient } from '@tanstack/react-query';

import { getWalletBalance } from '@/services/payments/payments.service';
import { MINUTE_MS } from '@/utils/manila-clock';
import { markStale, type MarkOptions } from '@/utils/mark-stale';

export const walletKeys = {
  /** The customer's balance, and by longer keys the Service Provider's. */
  wallet: ['wallet'],
  transactions: ['walletTransactions'],
} as const;

/** Apart from the customer's: one account may have both. */
export const PROVIDER_WALLET_KEY = [...walletKeys.wallet, 'provider'] as const;

/** The balance that a customer pays from. */
export const walletQuery = queryOptions({
  queryKey: walletKeys.wallet,
  queryFn: () => getWalletBalance(),
  staleTime: MINUTE_MS,
});

/** Money came in or went out, or may have. */
export const walletChanged = (queryClient: QueryClient, options?: MarkOptions) =>
  markStale(queryClient, Object.values(walletKeys), options);
