/** Which of two ways payouts go: to saved accounts that the service has confirmed, or to whatever is typed in. */
import { useQuery } from '@tanstack/react-query';

import { clientConfigQuery } from '@/hooks/useClientConfig';
import { useWasRead } from '@/hooks/useWasRead';
import { payoutDestinationsQuery } from '@/services/payments/payout-destinations.cache';
import { fieldsOf } from '@/utils/records';

const resolvePayoutSafetyEnabled = (config: unknown): boolean =>
  fieldsOf(config).payoutSafetyEnabled === true;

/**
 * "loading" until the service has answered or failed to, so that nobody sees the wrong screen first; from then on a
 * screen never goes back to waiting. Without an answer the typed way holds: the service refuses what it doesn't allow.
 */
export function usePayoutSafetySwitch(): { status: 'loading' | 'ready'; enabled: boolean } {
  const read = useQuery({ ...clientConfigQuery, select: resolvePayoutSafetyEnabled });
  return { status: useWasRead(read) ? 'ready' : 'loading', enabled: read.data ?? false };
}

export const usePayoutDestinations = (enabled = true) =>
  useQuery({ ...payoutDestinationsQuery, enabled });
