import { useQuery } from '@tanstack/react-query';

import { useKeptRead } from '@/areas/support/useKeptRead';
import { useSteadyRead } from '@/hooks/useSteadyRead';
import { bookingQuery, disputeQuery } from '@/services/bookings/booking.cache';
import type { DisputeCase } from '@/services/bookings/booking.types';
import { isGoneError } from '@/services/http/error-message';
import { formatBookingRef } from '@/utils/manila-date';

const POLL_MS = 30_000;

/** A case that is kept up to date as long as its screen exists, also under another one. */
export function useDisputeCase(caseId: string) {
  const query = useSteadyRead(
    useQuery({
      ...disputeQuery(caseId),
      refetchInterval: ({ state }) => !isGoneError(state.error) && POLL_MS,
    }),
  );
  const { kept, ...read } = useKeptRead(query);
  const isOther = kept !== undefined && kept.id !== caseId;
  return { dispute: isOther ? undefined : kept, isOther, read, error: query.error };
}

/** The booking that a case is about. The case can be read and answered without it. */
export function useCaseBooking({ bookingId, createdAt }: DisputeCase) {
  const read = useSteadyRead(useQuery({ ...bookingQuery(bookingId), enabled: bookingId !== '' }));
  const { hasFailed, isLoading } = useKeptRead(read);
  const record = read.data?.id === bookingId ? read.data : null;
  return {
    record,
    isLoading: isLoading && bookingId !== '',
    reference: formatBookingRef(bookingId, (record ? record.createdAt : null) ?? createdAt),
    service: record?.serviceName?.trim() || record?.categoryName?.trim(),
    isUnverified: hasFailed || (read.data !== undefined && !record),
    isReading: read.isFetching,
    readAgain: () => void read.refetch(),
  };
}

export type CaseBooking = ReturnType<typeof useCaseBooking>;
