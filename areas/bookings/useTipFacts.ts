import { useQuery } from '@tanstack/react-query';

import { bookingTipsQuery, tipLimitsQuery } from '@/services/bookings/booking.cache';
import { walletQuery } from '@/services/payments/wallet.cache';

/** All that a tip depends on. Whether another phone has tipped meanwhile is asked right before one goes out. */
export function useTipFacts(bookingId: string) {
  const tips = useQuery({
    ...bookingTipsQuery(bookingId),
    enabled: bookingId !== '',
    staleTime: 0,
    refetchOnMount: 'always',
  });
  const wallet = useQuery(walletQuery);
  const limits = useQuery(tipLimitsQuery);
  return { tips, wallet, limits };
}

export type TipFacts = ReturnType<typeof useTipFacts>;
