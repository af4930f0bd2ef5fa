import { useNavigation, useRouter } from 'expo-router';
import { useRef, useState } from 'react';

import { closeSentDraft } from '@/components/public-request/visitor-draft';
import type { ChangeFields } from '@/components/request-form/fields';
import { withoutRefusedTime } from '@/components/request-form/passed-time';
import { sendFailureText, useRequestCreation } from '@/components/request-form/useRequestCreation';
import type { SlotRules, TimeSlot } from '@/components/time-slot-picker/slots';
import { REQUEST_WHEN_ERROR } from '@/constants/request-copy';
import { Routes } from '@/constants/routes';
import type { JobMediaUploads } from '@/hooks/useJobMediaUploads';
import { detailsAskedBy, type AccountRequirement } from '@/services/account-requirements.service';
import type { NewJobRequest } from '@/services/booking.types';
import { clearGuestMediaDraft } from '@/services/guest-media.service';
import { setGuestRequestPendingSubmit } from '@/services/guest-request-draft.service';
import { showToast } from '@/services/toast.service';
import { useAuthStore, type User } from '@/stores/auth.store';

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
