/** What the query cache holds of saved payout accounts, and what each change makes old. */
import { queryOptions, type QueryClient } from '@tanstack/react-query';

import { providerEarningsKeys } from '@/services/payments/earnings.cache';
import { getPayoutDestinations } from '@/services/payments/payout-destinations.service';
import { walletKeys } from '@/services/payments/wallet.cache';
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
