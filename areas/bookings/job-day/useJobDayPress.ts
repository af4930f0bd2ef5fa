import { useMutation, useMutationState, useQueryClient } from '@tanstack/react-query';

import { useIsInFront } from '@/hooks/useIsInFront';
import { bookingEnded } from '@/services/bookings/booking.cache';
import { getBookingById } from '@/services/bookings/booking.service';
import { isCancelledStatus } from '@/services/bookings/booking-status';
import type { Booking } from '@/services/bookings/booking.types';
import {
  findAnotherProvider,
  getRescheduleRequests,
  overrideArrival,
  reportProviderNoShow,
  respondToReschedule,
  stopJobAfterArrival,
} from '@/services/bookings/job-day.service';
import { bookingsMadeSince } from '@/services/bookings/recent-bookings';
import { getErrorMessage } from '@/services/http/error-message';
import { sendOrFind } from '@/services/http/send-or-find';
import { showToast } from '@/services/toast.service';

type JobDayPress =
  | { kind: 'accepted' | 'declined'; proposalId: string }
  | { kind: 'arrival' | 'stop'; reason: string }
  | { kind: 'noShow' | 'reopen' };

type Outcome = { newBookingId?: string };

const RESCHEDULE_FAILED = 'Could not respond to reschedule request.';

const TOASTS: Readonly<Record<JobDayPress['kind'], { done: string; failed: string }>> = {
  accepted: {
    done: 'New time accepted. Your schedule has been updated.',
    failed: RESCHEDULE_FAILED,
  },
  declined: { done: 'Proposed new time declined.', failed: RESCHEDULE_FAILED },
  arrival: {
    done: 'Arrival confirmed for your Service Provider.',
    failed: 'Could not confirm arrival.',
  },
  noShow: {
    done: 'No-show recorded and refund triggered.',
    failed: 'Could not report no-show yet.',
  },
  stop: {
    done: 'Job stopped and sent to support for review.',
    failed: 'Could not stop this job.',
  },
  reopen: {
    done: 'Request reopened for other Service Providers.',
    failed: 'Could not reopen this request.',
  },
};

function send(booking: Booking, press: JobDayPress): Promise<unknown> {
  switch (press.kind) {
    case 'accepted':
    case 'declined':
      return respondToReschedule(press.proposalId, press.kind);
    case 'arrival':
      return overrideArrival(booking.id, press.reason);
    case 'noShow':
      return reportProviderNoShow(booking.id, 'Service Provider did not arrive');
    case 'stop':
      return stopJobAfterArrival(booking.id, press.reason);
    case 'reopen':
      return findAnotherProvider(booking.id);
  }
}

/** Whether the service has already done what was pressed. */
async function find(booking: Booking, press: JobDayPress, since: number): Promise<unknown> {
  if (press.kind === 'accepted' || press.kind === 'declined') {
    const requests = await getRescheduleRequests(booking.id);
    return requests.some(({ id, status }) => id === press.proposalId && status === press.kind);
  }
  if (press.kind === 'reopen') {
    const copy = (await bookingsMadeSince(since)).find(
      (made) =>
        made.id !== booking.id &&
        made.bookingType === 'quote_based' &&
        made.categoryId === booking.categoryId &&
        made.description === booking.description &&
        made.address === booking.address,
    );
    return copy && { newBookingId: copy.id };
  }
  const now = await getBookingById(booking.id);
  if (press.kind === 'arrival') return Boolean(now.arrivalOverrideAt);
  // A booking that the customer cancelled elsewhere is no no-show: a fee may have been kept back.
  if (press.kind === 'noShow') return now.status === 'cancelled_by_provider';
  return isCancelledStatus(now.status) || now.status === 'disputed';
}

/** The customer's presses on the job day, one at a time for each booking, also when the page is left and opened again. */
export function useJobDayPress(booking: Booking, onReopened?: (newBookingId: string) => void) {
  const queryClient = useQueryClient();
  const isInFront = useIsInFront();
  const mutationKey = ['job-day', booking.id];
  const [running] = useMutationState<JobDayPress | undefined>({
    filters: { mutationKey, status: 'pending' },
    select: ({ state }) => state.variables as JobDayPress | undefined,
  });

  const { mutate } = useMutation({
    mutationKey,
    mutationFn: (press: JobDayPress) =>
      sendOrFind({
        what: `${press.kind} ${'proposalId' in press ? press.proposalId : booking.id}`,
        send: () => send(booking, press),
        find: (since) => find(booking, press, since),
        // Back on this page, a further tap leads to the request that was opened instead of opening another.
        goesOn: press.kind === 'reopen',
      }),
    onSuccess: (outcome, press) => {
      void bookingEnded(queryClient, booking.id);
      showToast(TOASTS[press.kind].done, 'success');
      const { newBookingId } = (outcome ?? {}) as Outcome;
      if (newBookingId && isInFront()) onReopened?.(newBookingId);
    },
    onError: (error, { kind }) => showToast(getErrorMessage(error, TOASTS[kind].failed), 'error'),
  });

  return {
    /** What is being sent. */
    running: running?.kind ?? null,
    /** `onDone` closes what was opened for the press; nothing is left to close once the page has gone. */
    press: (press: JobDayPress, onDone?: () => void) => {
      if (queryClient.isMutating({ mutationKey }) === 0) mutate(press, { onSuccess: onDone });
    },
  };
}

export type JobDayPresses = ReturnType<typeof useJobDayPress>;
