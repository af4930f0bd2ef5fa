/** The draft behind the public request form: which one a screen takes up, and which ones have been sent. */
import {
  clearGuestRequestDraft,
  createEmptyGuestRequestDraft,
  readGuestRequestDraft,
  setGuestRequestPendingSubmit,
  type GuestRequestDraft,
} from '@/services/requests/guest-request-draft.service';
import { isUnderWay } from '@/services/requests/sends-under-way';
import { mayHaveArrived } from '@/services/requests/sent-request.service';
import { uuidV4 } from '@/utils/uuid-v4';

const sentDrafts = new Set<string>();

/** A screen that still lies under others with this draft must neither store nor send it again. */
export function closeSentDraft(...draftIds: string[]): void {
  for (const id of draftIds) sentDrafts.add(id);
  // The answer may be late, and another request begun.
  const kept = readGuestRequestDraft();
  if (!kept || draftIds.includes(kept.draftId)) clearGuestRequestDraft();
}

export const wasDraftSent = (draftId: string): boolean => sentDrafts.has(draftId);

/** The id of a draft whose service was changed. The service may know the old one as a request for the other. */
export const idForOtherService = (draftId: string): string =>
  mayHaveArrived(draftId) || isUnderWay(draftId) ? uuidV4() : draftId;

/** What the visitor left, for the service that the link names. Another service keeps all but its own parts. */
export function takeUpDraft(linkedSlug: string | null): GuestRequestDraft {
  const draft = readGuestRequestDraft();
  if (!draft) return createEmptyGuestRequestDraft(linkedSlug);
  if (!linkedSlug || linkedSlug === draft.serviceSlug) return draft;
  if (!draft.serviceSlug) return { ...draft, serviceSlug: linkedSlug };
  // What the visitor asked to send was a request for the other service.
  setGuestRequestPendingSubmit(false);
  return {
    ...draft,
    draftId: idForOtherService(draft.draftId),
    serviceSlug: linkedSlug,
    categoryId: null,
    subcategoryId: null,
    intakeAnswers: {},
    numberText: {},
    pendingSubmit: false,
  };
}
