/** What the query cache holds of wallets. */
import type { QueryClient } from '@tanstack/react-query';

import { markStale } from '@/utils/mark-stale';

export const walletKeys = {
  /** The customer's balance, and by longer keys the Service Provider's. */
  wallet: ['wallet'],
  transactions: ['walletTransactions'],
} as const;

/** Apart from the customer's: one account may have both. */
export const PROVIDER_WALLET_KEY = [...walletKeys.wallet, 'provider'] as const;

/** Money came in or went out, or may have. */
export const walletChanged = (queryClient: QueryClient) =>
  markStale(queryClient, Object.values(walletKeys));
