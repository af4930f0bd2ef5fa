/** What the query cache holds of saved payout accounts, and what each change makes old. */
import { queryOptions, type QueryClient } from '@tanstack/react-query';

import { providerEarningsKeys } from '@/services/payments/earnings.cache';
import { getPayoutDestinations } from '@/services/payments/payout-destinations.service';
import type {
  CheckedDestination,
  PayoutDestinationsState,
  PayoutDestinationStatus,
} from '@/services/payments/payout-destinations.types';
import { walletKeys } from '@/services/payments/wallet.cache';
import { editCached } from '@/utils/edit-cached';
import { MINUTE_MS } from '@/utils/manila-clock';
import { markStale } from '@/utils/mark-stale';

const payoutSafetyKeys = { destinations: ['payout-destinations'] } as const;

export const payoutDestinationsQuery = queryOptions({
  queryKey: payoutSafetyKeys.destinations,
  queryFn: getPayoutDestinations,
  staleTime: MINUTE_MS / 2,
});

/** An account was added, confirmed, cancelled or stopped, or a withdrawal to it was refused. */
export const refreshAfterPayoutSafetyChange = (queryClient: QueryClient): Promise<void> =>
  markStale(queryClient, [
    payoutSafetyKeys.destinations,
    providerEarningsKeys.preferences,
    walletKeys.wallet,
    providerEarningsKeys.payouts,
  ]);

const edit = (
  queryClient: QueryClient,
  change: (accounts: PayoutDestinationsState) => PayoutDestinationsState,
): Promise<void> => {
  editCached(queryClient, payoutSafetyKeys.destinations, change);
  return refreshAfterPayoutSafetyChange(queryClient);
};

/** A new account has had its code: what the service made of it is known. */
export const payoutAccountChecked = (
  queryClient: QueryClient,
  id: string,
  checked: CheckedDestination,
): Promise<void> =>
  edit(queryClient, ({ openChange, ...accounts }) => ({
    ...accounts,
    openChange: openChange?.id === id ? { ...openChange, ...checked } : openChange,
  }));

export const payoutAccountCancelled = (queryClient: QueryClient, id: string): Promise<void> =>
  edit(queryClient, (accounts) => withEnded(accounts, id, 'abandoned'));

/** `id` of the account that its owner didn't add, if one was named. */
export const payoutsStopped = (queryClient: QueryClient, id: string | undefined): Promise<void> =>
  edit(queryClient, (accounts) => ({
    ...withEnded(accounts, id, 'revoked'),
    payoutsLocked: true,
  }));

function withEnded(
  accounts: PayoutDestinationsState,
  id: string | undefined,
  status: PayoutDestinationStatus,
): PayoutDestinationsState {
  const { active, openChange, history } = accounts;
  const ended = [active, openChange].find((account) => account?.id === id);
  if (!ended) return accounts;
  return {
    ...accounts,
    active: active === ended ? null : active,
    openChange: openChange === ended ? null : openChange,
    history: [{ ...ended, status }, ...history],
  };
}
