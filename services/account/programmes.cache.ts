/** What the query cache holds of the referral and the Suki programme. */
import { queryOptions, type QueryClient } from '@tanstack/react-query';

import { getMyCode, getMyReferrals } from '@/services/account/referral.service';
import {
  getMemberships,
  getProviderSukiCustomers,
  getTiers,
} from '@/services/account/suki.service';
import { walletChanged } from '@/services/payments/wallet.cache';
import { markStale } from '@/utils/mark-stale';

export const referralCodeQuery = queryOptions({ queryKey: ['myReferralCode'], queryFn: getMyCode });

export const referralsQuery = queryOptions({ queryKey: ['myReferrals'], queryFn: getMyReferrals });

export const sukiMembershipsQuery = queryOptions({
  queryKey: ['sukiMemberships'],
  queryFn: getMemberships,
});

export const sukiTiersQuery = queryOptions({ queryKey: ['sukiTiers'], queryFn: getTiers });

/** Who books the signed-in Service Provider. */
export const sukiCustomersQuery = queryOptions({
  queryKey: ['providerSukiCustomers'],
  queryFn: getProviderSukiCustomers,
});

/** A friend's code was used, or may have been: its bonus is in the wallet. */
export const referralRedeemed = (queryClient: QueryClient) =>
  Promise.all([markStale(queryClient, [referralsQuery.queryKey]), walletChanged(queryClient)]);

/** Points became money, or may have. */
export const sukiPointsRedeemed = (queryClient: QueryClient) =>
  Promise.all([
    markStale(queryClient, [sukiMembershipsQuery.queryKey]),
    walletChanged(queryClient),
  ]);
