/** What the query cache holds of wallets. */
import { infiniteQueryOptions, queryOptions, type QueryClient } from '@tanstack/react-query';

import {
  getWalletBalance,
  getWalletTransactions,
  WALLET_PAGE_SIZE,
  type WalletGroup,
} from '@/services/payments/payments.service';
import { MINUTE_MS } from '@/utils/manila-clock';
import { markStale, type MarkOptions } from '@/utils/mark-stale';

export const walletKeys = {
  /** The customer's balance, and by longer keys the Service Provider's. */
  wallet: ['wallet'],
  transactions: ['walletTransactions'],
} as const;

/** Apart from the customer's: one account may have both. */
export const PROVIDER_WALLET_KEY = [...walletKeys.wallet, 'provider'] as const;

/** The balance that a customer pays from; `isNamed` for an account that has a Service Provider's wallet too. */
export const customerWalletQuery = (isNamed: boolean) =>
  queryOptions({
    queryKey: isNamed ? [...walletKeys.wallet, 'customer'] : walletKeys.wallet,
    queryFn: () => getWalletBalance(isNamed ? 'customer' : undefined),
    staleTime: MINUTE_MS,
  });

export const walletQuery = customerWalletQuery(false);

/** Its history, page by page. */
export const walletHistoryQuery = (filter: WalletGroup | 'all', isNamed: boolean) =>
  infiniteQueryOptions({
    queryKey: [...walletKeys.transactions, filter, isNamed ? 'customer' : 'default'],
    queryFn: ({ pageParam }) =>
      getWalletTransactions(pageParam, {
        group: filter === 'all' ? undefined : filter,
        walletType: isNamed ? 'customer' : undefined,
      }),
    initialPageParam: 1,
    getNextPageParam: ({ page, total }) => (page * WALLET_PAGE_SIZE < total ? page + 1 : undefined),
    staleTime: MINUTE_MS,
  });

/** Money came in or went out, or may have. */
export const walletChanged = (queryClient: QueryClient, options?: MarkOptions) =>
  markStale(queryClient, Object.values(walletKeys), options);
