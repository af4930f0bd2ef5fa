import { useQuery } from '@tanstack/react-query';

import { hasWorkRecord, isInDispute } from '@/areas/jobs/job/job-rules';
import { useJobDestination } from '@/areas/jobs/useJobDestination';
import { useSteadyRead } from '@/hooks/useSteadyRead';
import { proofSummaryQuery } from '@/services/bookings/booking.cache';
import { isBeforeArrival, isWorkDoneStatus } from '@/services/bookings/booking-status';
import type { Booking } from '@/services/bookings/booking.types';
import {
  commissionPreviewQuery,
  customerReviewQuery,
  jobChargesQuery,
  jobDisputeQuery,
  jobQuotesQuery,
  jobRequestQuery,
  providerStaffQuery,
} from '@/services/provider/provider-work.cache';
import { formatBookingRef } from '@/utils/manila-date';

const CHARGES_POLL_MS = 30_000;

/** Everything beside the job itself that its page shows. Each part fails alone. */
export function useJobPage(job: Booking) {
  const { id, status } = job;
  const isQuoted = job.bookingType === 'quote_based';
  const inDispute = isInDispute(status);

  const workRecord = useQuery(proofSummaryQuery(id));
  const disputes = useQuery({ ...jobDisputeQuery(id), enabled: inDispute });
  const quotes = useQuery({ ...jobQuotesQuery(id), enabled: isQuoted });
  const request = useQuery({ ...jobRequestQuery(id), enabled: isQuoted });
  const team = useQuery({ ...providerStaffQuery, enabled: isBeforeArrival(status) });
  const review = useQuery({ ...customerReviewQuery(id), enabled: isWorkDoneStatus(status) });
  const commission = useQuery(commissionPreviewQuery(id, job.servicePrice));
  const destination = useJobDestination(job);
  const charges = useSteadyRead(
    useQuery({
      ...jobChargesQuery(id),
      enabled: hasWorkRecord(status),
      refetchInterval: status === 'in_progress' && CHARGES_POLL_MS,
    }),
  );

  return {
    job,
    reference: formatBookingRef(id, job.createdAt),
    destination,
    workRecord,
    /** A dispute that is over says nothing about a job that goes on. */
    disputes,
    dispute: (inDispute && disputes.data) || null,
    quotes: quotes.data ?? [],
    questions: request.data?.intakeQuestions ?? [],
    team,
    review: isWorkDoneStatus(status) ? (review.data ?? null) : null,
    commission,
    charges,
  };
}

export type JobPage = ReturnType<typeof useJobPage>;
