import { useNavigation, useRouter } from 'expo-router';
import { useRef, useState } from 'react';

import type { JobMediaUploads } from '@/areas/media/useJobMediaUploads';
import { closeSentDraft } from '@/areas/requests/public-request/visitor-draft';
import { REQUEST_WHEN_ERROR } from '@/areas/requests/request-copy';
import type { ChangeFields } from '@/areas/requests/request-form/fields';
import { withoutRefusedTime } from '@/areas/requests/request-form/passed-time';
import {
  sendFailureText,
  useRequestCreation,
} from '@/areas/requests/request-form/useRequestCreation';
import type { SlotRules, TimeSlot } from '@/areas/requests/time-slot-picker/slots';
import { Routes } from '@/constants/routes';
import {
  detailsAskedBy,
  type AccountRequirement,
} from '@/services/account/account-requirements.service';
import type { NewJobRequest } from '@/services/bookings/booking.types';
import { clearGuestMediaDraft } from '@/services/media/guest-media.service';
import { setGuestRequestPendingSubmit } from '@/services/requests/guest-request-draft.service';
import { useAuthStore, type User } from '@/services/session/auth.store';
import { showToast } from '@/services/toast.service';

const UPLOADS_FAILED =
  'One or more photos or videos could not upload. Tap Send request to try again.';

type RequestSend = {
  uploads: JobMediaUploads;
  /** Null while something that the service can't do without is missing. */
  request: ((mediaIds: readonly string[]) => NewJobRequest) | null;
  /** The visitor had picked files, and the app was closed before they could be sent. */
  hasLostFiles: boolean;
  when: TimeSlot;
  rules: SlotRules;
  now: number;
  change: ChangeFields;
};

const signedInUser = () => useAuthStore.getState().user;

/** Sends the request of a signed-in customer with its files, and says what kept it from going out. */
export function useRequestSend(form: RequestSend) {
  const { uploads, request, hasLostFiles, when, rules, now, change } = form;
  const router = useRouter();
  const navigation = useNavigation();
  const { create, announce } = useRequestCreation();
  const [isSending, setIsSending] = useState(false);
  const [sendError, setSendError] = useState<string | null>(null);
  const [missing, setMissing] = useState<AccountRequirement[] | null>(null);
  const underWay = useRef(false);

  const send = async (build: NonNullable<typeof request>, sender: User) => {
    const { storedIds, failedCount } = await uploads.flushStagedToServer();
    if (failedCount > 0) {
      setSendError(UPLOADS_FAILED);
      if (!navigation.isFocused()) showToast(UPLOADS_FAILED, 'error');
      return;
    }
    if (signedInUser()?.id !== sender.id) return;
    const body = build(storedIds);
    uploads.markSent(storedIds);
    const sent = await create(body).catch((error: unknown) => {
      uploads.markUnsent(storedIds, error);
      throw error;
    });
    closeSentDraft(body.clientRequestId);
    await clearGuestMediaDraft(body.clientRequestId).catch(() => {});
    if (signedInUser()?.id !== sender.id) return;
    announce({ ...sent, lacksFiles: hasLostFiles && storedIds.length === 0 }, sender);
    const status = {
      pathname: Routes.CUSTOMER.BOOKING_REQUEST_STATUS,
      params: { bookingId: sent.booking.id },
    } as const;
    // Whoever went on to another screen meanwhile can go back to it.
    if (navigation.isFocused()) router.replace(status);
    else router.push(status);
  };

  const explain = (error: unknown) => {
    const details = detailsAskedBy(error, 'send');
    const time = withoutRefusedTime(error, when, now, rules);
    if (details) {
      setMissing(details);
    } else if (time) {
      change(time);
      setSendError(REQUEST_WHEN_ERROR);
    } else {
      const text = sendFailureText(error);
      setSendError(text);
      showToast(text, 'error');
    }
  };

  const submit = () => {
    setGuestRequestPendingSubmit(false);
    const sender = signedInUser();
    if (underWay.current || !request || sender?.role !== 'customer') return;
    underWay.current = true;
    setIsSending(true);
    setSendError(null);
    void send(request, sender)
      .catch((error: unknown) => {
        if (signedInUser()?.id === sender.id) explain(error);
      })
      .finally(() => {
        underWay.current = false;
        setIsSending(false);
      });
  };

  return { submit, isSending, sendError, setSendError, missing, setMissing };
}
