import { useQuery } from '@tanstack/react-query';
import { useRouter } from 'expo-router';

import { isArrivalHeld } from '@/areas/jobs/job/job-rules';
import { jobNextStep } from '@/areas/jobs/provider-job-copy';
import { useJobDestination } from '@/areas/jobs/useJobDestination';
import { useJobStep } from '@/areas/jobs/useJobStep';
import { buildRoute, Routes } from '@/constants/routes';
import { proofSummaryQuery } from '@/services/bookings/booking.cache';
import type { Booking } from '@/services/bookings/booking.types';
import { formatBookingRef } from '@/utils/manila-date';

/** A given job with its work record, and the step that comes next. */
export function useStaffJob(job: Booking) {
  const router = useRouter();
  const workRecord = useQuery(proofSummaryQuery(job.id));
  const steps = useJobStep(job.id, { opensChecklist: false });
  const destination = useJobDestination(job);
  const next = jobNextStep(job.status);
  const step = isArrivalHeld(job, destination.pin !== null) ? null : next;

  const open = (route: string) => router.push(buildRoute(route, { id: job.id }));
  const openChecklist = () => open(Routes.STAFF.JOB_CHECKLIST);

  function press(): void {
    if (step?.kind === 'status') steps.ask(step);
    else if (workRecord.data?.checklist?.complete === true) open(Routes.STAFF.JOB_COMPLETE);
    else openChecklist();
  }

  return {
    job,
    reference: formatBookingRef(job.id, job.createdAt),
    destination,
    workRecord,
    openChecklist,
    main: step && {
      title: steps.isLocating ? 'Finding your location...' : step.label,
      isSending: steps.isSending,
      isBusy: steps.isSending || steps.isLocating,
      press,
      arrivalError: step.nextStatus === 'provider_arrived' ? steps.arrivalError : null,
    },
  };
}

export type StaffJob = ReturnType<typeof useStaffJob>;
