/** The reads that the earnings and payout screens share. */
import { type QueryClient, useQuery } from '@tanstack/react-query';

import { type PayoutMoneyConfig, readPayoutMoneyConfig } from '@/areas/earnings/payout-money';
import { CLIENT_CONFIG_KEY, clientConfigQuery } from '@/hooks/useClientConfig';
import { usePages } from '@/hooks/usePages';
import { getErrorCode } from '@/services/http/error-message';
import {
  earningsSummaryQuery,
  earningsWeekQuery,
  payoutBanksQuery,
  payoutPreferencesQuery,
  payoutsQuery,
  providerHistoryQuery,
  providerWalletQuery,
  tierProgressionQuery,
  weeklyStatementQuery,
} from '@/services/payments/earnings.cache';
import { PAYOUTS_PAGE_SIZE } from '@/services/payments/wallet.service';
import { markStale } from '@/utils/mark-stale';

export const useProviderWallet = () => useQuery(providerWalletQuery);
export const useEarningsSummary = () => useQuery(earningsSummaryQuery);
export const useEarningsWeek = () => useQuery(earningsWeekQuery);
export const useWeeklyEarningsStatement = () => useQuery(weeklyStatementQuery);
export const useCommissionLevel = () => useQuery(tierProgressionQuery);
export const useWalletHistory = (pageSize = PAYOUTS_PAGE_SIZE) =>
  usePages(providerHistoryQuery(pageSize));
export const usePayouts = () => usePages(payoutsQuery);
export const usePayoutPreferences = () => useQuery(payoutPreferencesQuery);
export const usePayoutBanks = (enabled: boolean) => useQuery({ ...payoutBanksQuery, enabled });

const NO_RULES = readPayoutMoneyConfig(null);

/** Until the service has answered there is no minimum, no fee and nothing paused. */
export const usePayoutMoneyConfig = (): PayoutMoneyConfig =>
  useQuery({ ...clientConfigQuery, select: readPayoutMoneyConfig }).data ?? NO_RULES;

export const useWithdrawalMinimum = (): number | null => usePayoutMoneyConfig().minimumWithdrawal;

const RULES_CHANGED: readonly (string | null)[] = ['payout_fee_changed', 'payout_method_paused'];

/** A withdrawal was refused because the rules aren't those that were shown: they are read again. */
export async function refreshAfterPayoutMoneyRefusal(
  queryClient: QueryClient,
  error: unknown,
): Promise<void> {
  if (RULES_CHANGED.includes(getErrorCode(error)))
    await markStale(queryClient, [CLIENT_CONFIG_KEY]);
}
