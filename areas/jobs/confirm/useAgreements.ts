import { useQueryClient } from '@tanstack/react-query';

import { usePress, useUnsentInput } from '@/hooks/usePress';
import { type Agreement, agree } from '@/services/bookings/job-agreements.service';
import { JobChangedError } from '@/services/bookings/job-changed';
import { jobChanged } from '@/services/provider/provider-work.cache';

const ANSWER_FAILED = 'Could not update reschedule request.';

const WORDS: Readonly<Record<Agreement['kind'], { done: string; failed: string }>> = {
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

type Press = { agreement: Agreement; onDone?: () => void };

/** What a Service Provider agrees with the customer about the job day, one thing at a time. */
export function useAgreements(jobId: string) {
  const queryClient = useQueryClient();
  const what = `agree on the day of ${jobId}`;
  const { unsent, forget } = useUnsentInput<Press>(what);
  const { sending, press } = usePress({
    what,
    send: ({ agreement }: Press) => agree(jobId, agreement),
    changed(_, error) {
      const read = jobChanged(queryClient, jobId);
      // It is read before anybody is told that it was.
      return error instanceof JobChangedError ? read : undefined;
    },
    done: (_, { agreement }) => WORDS[agreement.kind].done,
    onDone: (_, { onDone }) => onDone?.(),
    failed: ({ agreement }) => WORDS[agreement.kind].failed,
  });
  return {
    /** What is being sent. */
    running: sending?.agreement.kind ?? null,
    /** What was written for a press that failed after the page was left. */
    unsentReason: (kind: 'propose' | 'pause') =>
      unsent?.agreement.kind === kind ? unsent.agreement.reason : '',
    forgetUnsent: forget,
    press: (agreement: Agreement, onDone?: () => void) => press({ agreement, onDone }),
  };
}

export type Agreements = ReturnType<typeof useAgreements>;
