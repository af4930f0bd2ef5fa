import { useQueryClient } from '@tanstack/react-query';
import { useRef } from 'react';

import {
  REQUEST_CHANGES_MISSING,
  REQUEST_FILES_MISSING,
  requestSentToast,
  REQUEST_SEND_FAILED,
} from '@/areas/requests/request-copy';
import { createJobRequest } from '@/services/bookings/booking.service';
import type { Booking, NewJobRequest } from '@/services/bookings/booking.types';
import { getErrorMessage } from '@/services/http/error-message';
import { isLostAnswer } from '@/services/http/lost-answer';
import { apiErrorInfo, describeMediaError } from '@/services/media/media-errors';
import type { User } from '@/services/session/auth.store';
import { showToast } from '@/services/toast.service';

const isSame = (one: unknown, other: unknown) =>
  JSON.stringify(one ?? null) === JSON.stringify(other ?? null);

/** Whether the service may hold the request as it first went out, without what was changed before it was sent again. */
function mayLackChanges(first: NewJobRequest, last: NewJobRequest, answer: Booking): boolean {
  const before = new Map<string, unknown>(Object.entries(first));
  const after = new Map<string, unknown>(Object.entries(last));
  const shown = new Map<string, unknown>(Object.entries(answer));
  const changed = [...new Set([...before.keys(), ...after.keys()])].filter(
    (name) => !isSame(before.get(name), after.get(name)),
  );
  // One change that arrived stands for all of them.
  return (
    changed.length > 0 &&
    !changed.some((name) => shown.has(name) && isSame(shown.get(name), after.get(name)))
  );
}

/** Why a request didn't go out, where nothing but another try helps. */
export const sendFailureText = (error: unknown): string =>
  apiErrorInfo(error).code?.startsWith('JOB_MEDIA_')
    ? describeMediaError(error)
    : getErrorMessage(error, REQUEST_SEND_FAILED);

/** Gets a request in, and tells the customer that it is. */
export function useRequestCreation() {
  const queryClient = useQueryClient();
  /** Went out without an answer. If it arrived, the service answers every later send of the same request with it. */
  const unanswered = useRef<NewJobRequest | null>(null);

  async function create(request: NewJobRequest) {
    try {
      const booking = await createJobRequest(request);
      if (!booking?.id) throw new TypeError('The service answered without the request.');
      const first = unanswered.current;
      return { booking, lacksChanges: first !== null && mayLackChanges(first, request, booking) };
    } catch (error) {
      if (isLostAnswer(error)) unanswered.current ??= request;
      throw error;
    }
  }

  function announce(
    {
      booking: { id, contactNotice },
      lacksChanges,
      lacksFiles,
    }: Awaited<ReturnType<typeof create>> & { lacksFiles?: boolean },
    sender: Pick<User, 'id' | 'firstName'>,
  ) {
    if (contactNotice) showToast(contactNotice, 'info');
    else if (lacksFiles) showToast(REQUEST_FILES_MISSING, 'warning');
    else if (lacksChanges) showToast(REQUEST_CHANGES_MISSING, 'warning');
    else showToast(requestSentToast(sender.firstName), 'success');
    queryClient.setQueryData(['sent-request-owner', id], sender.id);
  }

  return { create, announce };
}
