import { useQuery } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { useEffect, useState } from 'react';

import { useJobMediaUploads } from '@/areas/media/useJobMediaUploads';
import { serviceNameOf, servicePhotoOf } from '@/areas/requests/job-request/service-words';
import { useDraftKeeping } from '@/areas/requests/job-request/useDraftKeeping';
import { useFormStart, useServiceOfOlderDraft } from '@/areas/requests/job-request/useFormStart';
import { useJobArea } from '@/areas/requests/job-request/useJobArea';
import { useLeaving } from '@/areas/requests/job-request/useLeaving';
import { useRequestSend } from '@/areas/requests/job-request/useRequestSend';
import { useSavedJobType } from '@/areas/requests/job-request/useSavedJobType';
import { useSpecialty } from '@/areas/requests/job-request/useSpecialty';
import { checkRequest } from '@/areas/requests/request-form/checks';
import { useRequestFields } from '@/areas/requests/request-form/fields';
import { useJobTypeQuestions } from '@/areas/requests/request-form/job-type';
import { withoutPassedTime } from '@/areas/requests/request-form/passed-time';
import { useProblemScroll } from '@/areas/requests/request-form/useProblemScroll';
import { isSlotOffered, slotRulesOf, type TimeSlot } from '@/areas/requests/time-slot-picker/slots';
import { useRequestCatalog } from '@/areas/requests/useRequestCatalog';
import { requestStatusRoute } from '@/constants/routes';
import { useMinute } from '@/hooks/useNow';
import { useRequestConfig } from '@/hooks/useRequestConfig';
import { useScreenFocused } from '@/hooks/useScreenFocused';
import { bookingMediaQuery } from '@/services/bookings/booking.cache';
import type { RequestDraft } from '@/services/requests/request-draft';

/** Everything behind the signed-in job request form, whichever of its states is on screen. */
export function useJobRequestForm(accountId: string, draft: RequestDraft) {
  const router = useRouter();
  const isFocused = useScreenFocused();
  const now = useMinute();
  const config = useRequestConfig();
  const rules = slotRulesOf(config);

  const start = useFormStart(accountId, draft, rules);
  const { resumed } = start;
  const [fields, change] = useRequestFields(now, () => start.fields);
  const [triedToSend, setTriedToSend] = useState(false);
  const [isClosed, setIsClosed] = useState(false);
  const close = () => setIsClosed(true);

  const catalog = useRequestCatalog(draft.categoryId, draft.categorySlug);
  const { slug, catalogClosed } = catalog;
  const area = useJobArea(start, draft, slug);
  const savedJobType = useSavedJobType(start, draft, slug);
  const asked = useJobTypeQuestions(draft.subcategoryId);
  // Nor is it ready while the job type of a continued draft is looked up.
  const jobType = { ...asked, isReady: asked.isReady && !savedJobType.isRestoring };
  const uploads = useJobMediaUploads({
    purpose: 'job_request',
    // Not the request's id: a form with nothing on it but the photo that is being taken has stored none.
    draftId: `${accountId} ${draft.categoryId}`,
    limits: config.jobMedia,
  });
  const sourceMedia = useQuery(bookingMediaQuery(start.sourceBookingId ?? '')).data;
  const specialty = useSpecialty({
    start,
    draft,
    slug,
    description: fields.description,
    change,
    isCatalogClosed: catalogClosed,
    isRestoring: savedJobType.isRestoring,
    isJobTypeGone: jobType.isGone,
  });

  // What is there, and what is still missing

  const { description, when, intakeAnswers } = fields;
  const { location, closedHere } = area;
  const hasMedia = uploads.items.length > 0;
  /** Files don't come along, neither with a draft nor from the request that is asked again. */
  const hadMedia =
    resumed?.reattach === true ||
    (sourceMedia !== undefined && sourceMedia.items.length + sourceMedia.legacyPhotos.length > 0);
  const isWhenOffered = isSlotOffered(when, now, rules);
  const filled = {
    categoryId: draft.categoryId,
    fields,
    starter: resumed?.starter,
    jobType,
    uploads,
    isPlaceDone: location !== null && !closedHere,
  };
  const { hasContent, problems } = checkRequest({ ...filled, isSlotOffered: isWhenOffered });

  const { scrollToFirst, ...scrolling } = useProblemScroll();
  const send = useRequestSend({
    start,
    fields,
    change,
    subcategoryId: draft.subcategoryId,
    jobType,
    uploads,
    rules,
    area,
    onClose: close,
  });
  const isServiceClosed = send.closedBySend || catalogClosed;

  /** The chosen time if it can still be had at this moment; else the customer is told what is wrong with it. */
  function takeWhen(): TimeSlot | null {
    if (!when.date || !when.window) return null;
    const present = Date.now();
    if (isSlotOffered(when, present, rules)) return when;
    change(withoutPassedTime(when, present, rules));
    return null;
  }

  function onSend() {
    if (isServiceClosed || closedHere) return;
    setTriedToSend(true);
    send.clearErrors();
    const slot = takeWhen();
    if (send.isSending || uploads.hasPendingWork()) return;
    const left = checkRequest({ ...filled, isSlotOffered: slot !== null }).problems;
    if (slot && location && left.length === 0)
      send.send({ slot, location, mediaIds: uploads.storedIds });
    else scrollToFirst(left);
  }

  function onSendWithoutFailed() {
    if (!location || isServiceClosed || closedHere) return;
    uploads.removeFailed();
    setTriedToSend(true);
    const isRestDone = problems.every((section) => section === 'group' || section === 'when');
    if (!hasContent || !isRestDone || send.isSending || uploads.hasPendingWork()) return;
    const slot = takeWhen();
    if (slot) send.send({ slot, location, mediaIds: uploads.storedIds });
  }

  // Keeping and leaving

  const hasInput =
    resumed !== null ||
    Boolean(start.quoteDraft?.description) ||
    description.trim() !== start.fields.description.trim() ||
    hasMedia ||
    fields.budgetMin !== '' ||
    fields.budgetMax !== '' ||
    fields.budgetUnsure ||
    Object.keys(intakeAnswers).length > 0 ||
    when.date !== null ||
    when.window !== null;
  const keeping = useDraftKeeping({
    start,
    draft,
    slug,
    fields,
    area,
    savedJobTypeId: savedJobType.savedId,
    hasInput,
    hadMedia: hasMedia || hadMedia,
    isClosed,
    isFocused,
  });
  const leaving = useLeaving({
    start,
    categoryId: draft.categoryId,
    isGuarded: !keeping.hasSessionEnded && hasInput && !send.isSending,
    hasFiles: hasMedia,
    isFocused,
    onClose: close,
    onFound: send.takeFound,
  });

  // Somebody who went elsewhere while the request was on its way finds its status when they come back.
  const { sentBookingId } = send;
  useEffect(() => {
    if (!sentBookingId || !isFocused) return;
    router.replace(requestStatusRoute(sentBookingId));
  }, [sentBookingId, isFocused, router]);

  useServiceOfOlderDraft(start, draft.categoryId === null);

  const serviceName = serviceNameOf(draft, catalog);
  return {
    start,
    draft,
    config,
    rules,
    now,
    fields,
    change,
    describe: (text: string) => {
      change({ description: text });
      keeping.keepDescription(text);
    },
    slug,
    serviceName,
    title: draft.subcategoryName || serviceName,
    photo: servicePhotoOf(draft, catalog),
    area,
    savedJobType,
    specialty,
    jobType,
    uploads,
    hasMedia,
    isReattachWanted: hadMedia && !hasMedia,
    triedToSend,
    hasContent,
    hasProblems: problems.length > 0,
    isServiceClosed,
    isClosedBoxShown: (isServiceClosed || closedHere) && !send.isSending,
    send,
    onSend,
    onSendWithoutFailed,
    scrolling,
    isDraftSaved: keeping.isSaved,
    hasSessionEnded: keeping.hasSessionEnded,
    leaving,
  };
}

export type JobRequestFormState = ReturnType<typeof useJobRequestForm>;
