import { useQueryClient } from '@tanstack/react-query';
import { useRef, useState } from 'react';

import type { JobMediaUploads } from '@/areas/media/useJobMediaUploads';
import { useOpenWaitingList } from '@/areas/places/useOpenWaitingList';
import type { FormStart } from '@/areas/requests/job-request/form-start';
import { isStillOwner } from '@/areas/requests/job-request/useDraftKeeping';
import type { JobArea } from '@/areas/requests/job-request/useJobArea';
import { REQUEST_WHEN_ERROR } from '@/areas/requests/request-copy';
import {
  buildJobRequest,
  type ChangeFields,
  type RequestFields,
} from '@/areas/requests/request-form/fields';
import type { JobTypeQuestions } from '@/areas/requests/request-form/job-type';
import { withoutRefusedTime } from '@/areas/requests/request-form/passed-time';
import {
  sendFailureText,
  useRequestCreation,
} from '@/areas/requests/request-form/useRequestCreation';
import { serviceNotOfferedMessage } from '@/areas/requests/service-not-offered';
import type { SlotRules, TimeSlot } from '@/areas/requests/time-slot-picker/slots';
import type { JobLocation } from '@/areas/requests/useRequestAreaPreflight';
import {
  detailsAskedBy,
  type AccountRequirement,
} from '@/services/account/account-requirements.service';
import { getErrorLocalityId } from '@/services/http/error-message';
import { apiErrorInfo } from '@/services/media/media-errors';
import { placeForService, placeOfAddress } from '@/services/places/waitlist-place';
import { getWaitlistFormConfig } from '@/services/places/waitlist.service';
import { clearWebsiteEntry } from '@/services/places/website-entry.service';
import { useBookingStore } from '@/services/requests/booking.store';
import { saveQuoteDraft } from '@/services/requests/quote-draft.service';
import {
  clearSignedRequestDraft,
  currentSignedRequestSession,
  readSignedRequestDraft,
  signedRequestWasClosed,
} from '@/services/requests/signed-request-draft.service';
import { useAuthStore } from '@/services/session/auth.store';
import { showToast } from '@/services/toast.service';

const UNAVAILABLE_AT_ADDRESS =
  'This service is unavailable at this address. Choose another address.';

type RequestSend = {
  start: FormStart;
  fields: RequestFields;
  change: ChangeFields;
  subcategoryId: string | null;
  jobType: JobTypeQuestions;
  /** The job type is known, and so are its questions. */
  areQuestionsReady: boolean;
  uploads: JobMediaUploads;
  rules: SlotRules;
  area: JobArea;
  /** The request is in: this form saves nothing more. */
  onClose: () => void;
};

type Sent = { slot: TimeSlot; location: JobLocation; mediaIds: readonly string[] };

/** Sends the request, and knows the road on from every answer. */
export function useRequestSend(form: RequestSend) {
  const { start, change, uploads, rules, area } = form;
  const { owner, clientRequestId, entry } = start;
  const openWaitingList = useOpenWaitingList();
  const queryClient = useQueryClient();
  const { create, announce } = useRequestCreation();
  const [isSending, setIsSending] = useState(false);
  const [sendError, setSendError] = useState<string | null>(null);
  const [closedBySend, setClosedBySend] = useState(false);
  const [missing, setMissing] = useState<AccountRequirement[] | null>(null);
  const [sentBookingId, setSentBookingId] = useState<string | null>(null);
  /** Set at once: a second tap may come before the button is drawn as off. */
  const isRunning = useRef(false);

  /** Why the request must not go out from this form; null when it may. */
  function objection({ slot, location }: Sent): string | null {
    if (!currentSignedRequestSession(owner, start.requestSession))
      return 'Your sign-in changed. Open Home to continue.';
    if (signedRequestWasClosed(owner, clientRequestId))
      return 'This draft has already been closed.';
    const stored = readSignedRequestDraft(
      owner,
      location.categoryId,
      start.entryTown,
      start.sourceBookingId,
    );
    if (stored && ![clientRequestId, start.storedRequestId].includes(stored.requestId))
      return 'A newer draft is open. Return to Home to continue it.';
    if (!form.areQuestionsReady) return 'Required job questions are not available yet';
    return slot.date && slot.window ? null : REQUEST_WHEN_ERROR;
  }

  function report(text: string) {
    showToast(text, 'error');
    setSendError(text);
  }

  function finish(sent: Awaited<ReturnType<typeof create>>) {
    form.onClose();
    clearSignedRequestDraft(owner, clientRequestId);
    if (!isStillOwner(owner)) return;
    if (entry) clearWebsiteEntry();
    useBookingStore.getState().clearRequestPrefill();
    announce(sent, { id: owner, firstName: useAuthStore.getState().user?.firstName });
    setSentBookingId(sent.booking.id);
  }

  async function offerWaitingList(error: unknown, location: JobLocation, reason: string) {
    const isOpen = await getWaitlistFormConfig('customer').then(
      ({ enabled }) => enabled,
      () => false,
    );
    if (!isStillOwner(owner)) return;
    if (!isOpen) {
      area.retry();
      showToast(UNAVAILABLE_AT_ADDRESS, 'error');
      return;
    }
    const localityId = getErrorLocalityId(error);
    const place = placeForService(placeOfAddress(location), location.categoryId, null);
    const town = localityId ? { localityId } : {};
    if (!openWaitingList({ ...place, ...town }, false, reason))
      showToast(UNAVAILABLE_AT_ADDRESS, 'error');
  }

  async function handleFailure(error: unknown, { slot, location }: Sent) {
    const { status, code } = apiErrorInfo(error);
    const details = detailsAskedBy(error, 'send');
    const time = withoutRefusedTime(error, slot, Date.now(), rules);
    const notOffered = status === 409 ? serviceNotOfferedMessage(error, queryClient) : null;
    if (details) {
      setMissing(details);
    } else if (time) {
      change(time);
    } else if (code === 'OUTSIDE_COVERAGE') {
      await offerWaitingList(error, location, 'no_providers_yet');
    } else if (code === 'AREA_NOT_OPEN') {
      await offerWaitingList(error, location, 'outside_coverage');
    } else if (notOffered !== null) {
      if (code === 'SERVICE_NOT_OFFERED') setClosedBySend(true);
      else {
        const { categoryId, latitude, longitude } = location;
        area.setRefusedHere({ categoryId, latitude, longitude, refusedAt: Date.now() });
      }
    } else if (status === 404 && !code) {
      setClosedBySend(true);
    } else {
      report(sendFailureText(error));
    }
  }

  async function send(sent: Sent): Promise<void> {
    if (isRunning.current) return;
    setSendError(null);
    setClosedBySend(false);
    const refusal = objection(sent);
    if (refusal) {
      report(refusal);
      return;
    }
    isRunning.current = true;
    setIsSending(true);
    uploads.markSent(sent.mediaIds);
    if (entry) saveQuoteDraft(entry, form.fields.description, owner, clientRequestId);
    const answer = await create(
      buildJobRequest({
        place: sent.location,
        subcategoryId: form.subcategoryId,
        fields: form.fields,
        slot: sent.slot,
        questions: form.jobType.questions,
        mediaIds: sent.mediaIds,
        clientRequestId,
        fromBookingId: start.sourceBookingId,
      }),
    ).then(
      (request) => ({ request, error: null }),
      (error: unknown) => ({ request: null, error }),
    );
    if (answer.request) {
      // The button stays as it is until the next screen is there.
      finish(answer.request);
      return;
    }
    uploads.markUnsent(sent.mediaIds, answer.error);
    if (isStillOwner(owner)) await handleFailure(answer.error, sent);
    isRunning.current = false;
    setIsSending(false);
  }

  return {
    send,
    isSending,
    isRunning: () => isRunning.current,
    sendError,
    clearSendError: () => setSendError(null),
    closedBySend,
    missing,
    closeMissing: () => setMissing(null),
    sentBookingId,
  };
}
