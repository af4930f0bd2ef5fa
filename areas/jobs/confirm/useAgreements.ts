import { useMutation, useQueryClient } from '@tanstack/react-query';

import { getBookingById } from '@/services/bookings/booking.service';
import {
  confirmPaidJob,
  getRescheduleRequests,
  requestReschedule,
  respondToReschedule,
  stopJobAfterArrival,
} from '@/services/bookings/job-day.service';
import { getErrorMessage } from '@/services/http/error-message';
import { sendOrFind } from '@/services/http/send-or-find';
import { jobChanged } from '@/services/provider/provider-work.cache';
import { showToast } from '@/services/toast.service';

type Agreement =
  | { kind: 'confirm' }
  | { kind: 'propose'; at: string; reason: string }
  | { kind: 'accepted' | 'declined'; proposalId: string }
  | { kind: 'pause'; reason: string };

const ANSWER_FAILED = 'Could not update reschedule request.';

const TOASTS: Readonly<Record<Agreement['kind'], { done: string; failed: string }>> = {
  confirm: {
    done: 'Job confirmed. The customer has been notified.',
    failed: 'Could not confirm this job. Try again.',
  },
  propose: {
    done: 'New time proposed to the customer.',
    failed: 'Could not propose a new time. Try again.',
  },
  accepted: { done: 'New schedule accepted.', failed: ANSWER_FAILED },
  declined: { done: 'Reschedule proposal declined.', failed: ANSWER_FAILED },
  pause: {
    done: 'Job paused for support review.',
    failed: 'Could not pause this job. Try again.',
  },
};

function send(jobId: string, press: Agreement): Promise<unknown> {
  switch (press.kind) {
    case 'confirm':
      return confirmPaidJob(jobId);
    case 'propose':
      return requestReschedule(jobId, press.at, press.reason);
    case 'accepted':
    case 'declined':
      return respondToReschedule(press.proposalId, press.kind);
    case 'pause':
      return stopJobAfterArrival(jobId, press.reason);
  }
}

/** Whether the service has already done what was pressed. */
async function find(jobId: string, press: Agreement): Promise<boolean> {
  if (press.kind === 'confirm') return Boolean((await getBookingById(jobId)).providerConfirmedAt);
  if (press.kind === 'pause') return (await getBookingById(jobId)).status === 'disputed';
  const requests = await getRescheduleRequests(jobId);
  if (press.kind !== 'propose')
    return requests.some(({ id, status }) => id === press.proposalId && status === press.kind);
  return requests.some(
    ({ status, requestedByRole, proposedScheduledAt }) =>
      status === 'pending' &&
      requestedByRole === 'provider' &&
      Date.parse(proposedScheduledAt) === Date.parse(press.at),
  );
}

const nameOf = (jobId: string, press: Agreement): string => {
  if ('proposalId' in press) return `${press.kind} ${press.proposalId}`;
  return `job ${jobId} ${press.kind}${press.kind === 'propose' ? ` ${press.at}` : ''}`;
};

/** What a Service Provider agrees with the customer about the job day, one thing at a time. */
export function useAgreements(jobId: string) {
  const queryClient = useQueryClient();
  const mutationKey = ['job-agreement', jobId];
  const { mutate, isPending, variables } = useMutation({
    mutationKey,
    mutationFn: (press: Agreement) =>
      sendOrFind<unknown, boolean>({
        what: nameOf(jobId, press),
        send: () => send(jobId, press),
        find: () => find(jobId, press),
      }),
    onSuccess: (_, { kind }) => {
      void jobChanged(queryClient, jobId);
      showToast(TOASTS[kind].done, 'success');
    },
    onError: (error, { kind }) => showToast(getErrorMessage(error, TOASTS[kind].failed), 'error'),
  });
  return {
    /** What is being sent. */
    running: isPending ? variables.kind : null,
    press: (press: Agreement, onDone?: () => void) => {
      if (queryClient.isMutating({ mutationKey }) === 0) mutate(press, { onSuccess: onDone });
    },
  };
}

export type Agreements = ReturnType<typeof useAgreements>;
