/** What a Service Provider agrees with the customer about the day of a job, each thing once. */
import { inPhase, isBeforeArrival } from '@/services/bookings/booking-status';
import { getBookingById } from '@/services/bookings/booking.service';
import { orJobChanged } from '@/services/bookings/job-changed';
import {
  confirmPaidJob,
  getRescheduleRequests,
  requestReschedule,
  type RescheduleRequest,
  respondToReschedule,
} from '@/services/bookings/job-day.service';
import { stopJob } from '@/services/bookings/stop-job.service';
import { addOnce, sendOrCheck } from '@/services/http/send-once';

export type Agreement =
  | { kind: 'confirm' }
  | { kind: 'propose'; at: string; reason: string }
  | { kind: 'accepted' | 'declined'; proposalId: string }
  | { kind: 'pause'; reason: string };

export const agree = (jobId: string, agreement: Agreement): Promise<unknown> =>
  orJobChanged(agreement.kind === 'pause' ? inPhase('there') : isBeforeArrival, jobId, () =>
    send(jobId, agreement),
  );

function send(jobId: string, agreement: Agreement): Promise<unknown> {
  switch (agreement.kind) {
    case 'confirm':
      return sendOrCheck(
        () => confirmPaidJob(jobId),
        async () => Boolean((await getBookingById(jobId)).providerConfirmedAt),
      );
    case 'propose':
      return addOnce<RescheduleRequest>(
        {
          what: `propose a time for ${jobId}`,
          send: () => requestReschedule(jobId, agreement.at, agreement.reason).then(() => null),
          held: async () =>
            (await getRescheduleRequests(jobId)).filter(
              ({ requestedByRole }) => requestedByRole === 'provider',
            ),
          mark: Date.parse(agreement.at),
          markOf: ({ proposedScheduledAt }) => Date.parse(proposedScheduledAt),
        },
        (made) => Date.parse(made.proposedScheduledAt) === Date.parse(agreement.at),
      );
    case 'pause':
      return stopJob(jobId, agreement.reason);
    default:
      return sendOrCheck(
        () => respondToReschedule(agreement.proposalId, agreement.kind),
        async () =>
          (await getRescheduleRequests(jobId)).some(
            ({ id, status }) => id === agreement.proposalId && status === agreement.kind,
          ),
      );
  }
}
