import { useQueryClient } from '@tanstack/react-query';
import { useRef, useState } from 'react';

import { useOneAtATime } from '@/hooks/useOneAtATime';
import { reportReview } from '@/services/bookings/reviews.service';
import { getErrorMessage } from '@/services/http/error-message';
import { postReply } from '@/services/provider/provider-self.service';
import { ownReviewsChanged } from '@/services/provider/provider-tools.cache';
import { showToast } from '@/services/toast.service';

const USUAL_REASON = 'False or misleading';

interface OpenForm {
  /** Another one each time that a form is opened. */
  number: number;
  reviewId: string;
  text: string;
}

/** One form at a time, on one of the reviews. Its text is kept here: a row that is scrolled far away is forgotten. */
function useForm() {
  const [form, setForm] = useState<OpenForm | null>(null);
  const opened = useRef(0);
  return {
    on: (reviewId: string) => (form?.reviewId === reviewId ? form : null),
    open: (reviewId: string, text: string) =>
      setForm({ number: (opened.current += 1), reviewId, text }),
    write: (text: string) => setForm((now) => now && { ...now, text }),
    /** Leaves one alone that was opened later. */
    close: ({ number }: OpenForm) => setForm((now) => (now?.number === number ? null : now)),
  };
}

/** Answering reviews and reporting them. */
export function useReviewForms(pageOf: (reviewId: string) => number) {
  const queryClient = useQueryClient();
  const [replies, replying] = [useForm(), useOneAtATime()];
  const [reports, reporting] = [useForm(), useOneAtATime()];
  const [reported, setReported] = useState<readonly string[]>([]);

  async function reply(form: OpenForm) {
    const { reviewId, text } = form;
    try {
      await postReply(reviewId, text.trim(), pageOf(reviewId));
      replies.close(form);
      showToast('Reply posted.', 'success');
    } catch (error) {
      showToast(getErrorMessage(error, "Couldn't post your reply."), 'error');
    }
    void ownReviewsChanged(queryClient);
  }

  async function report(form: OpenForm) {
    try {
      await reportReview(form.reviewId, form.text.trim());
      setReported((ids) => [...ids, form.reviewId]);
      reports.close(form);
      showToast('Review reported to Dalvenora.', 'success');
    } catch (error) {
      showToast(getErrorMessage(error, "Couldn't report this review."), 'error');
    }
  }

  return {
    isReported: (reviewId: string) => reported.includes(reviewId),
    reply: {
      ...replies,
      open: (reviewId: string) => replies.open(reviewId, ''),
      isSending: replying.isBusy,
      send: (form: OpenForm) => void replying.run(() => reply(form)),
    },
    report: {
      ...reports,
      open: (reviewId: string) => reports.open(reviewId, USUAL_REASON),
      isSending: reporting.isBusy,
      send: (form: OpenForm) => void reporting.run(() => report(form)),
    },
  };
}

export type ReviewForms = ReturnType<typeof useReviewForms>;
