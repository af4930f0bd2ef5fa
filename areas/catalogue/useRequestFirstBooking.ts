import { useQuery } from '@tanstack/react-query';

import { clientConfigQuery } from '@/hooks/useClientConfig';
import { fieldsOf } from '@/utils/records';

/** Whether choosing a service opens the job request form in place of a fixed-price booking. On unless switched off. */
export function resolveRequestFirstBooking(record?: unknown): boolean {
  return fieldsOf(record).requestFirstBooking !== false;
}

export function useRequestFirstBooking(): boolean {
  return useRequestFirstBookingState().requestFirst;
}

/** The same, for what is told to people as a fact: no, until the service has said so. */
export const useIsBookedByQuote = (): boolean =>
  useQuery({ ...clientConfigQuery, select: resolveRequestFirstBooking }).data === true;

export function useRequestFirstBookingState(): { requestFirst: boolean; settled: boolean } {
  const { data, isFetched } = useQuery({
    ...clientConfigQuery,
    select: resolveRequestFirstBooking,
  });
  return { requestFirst: data ?? true, settled: isFetched || data !== undefined };
}
