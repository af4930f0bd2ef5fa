/** The draft behind the public request form: which one a screen takes up, and which ones have been sent. */
import {
  clearGuestRequestDraft,
  createEmptyGuestRequestDraft,
  readGuestRequestDraft,
  setGuestRequestPendingSubmit,
  type GuestRequestDraft,
} from '@/services/requests/guest-request-draft.service';

const sentDrafts = new Set<string>();

/** A screen that still lies under others with this draft must neither store nor send it again. */
export function closeSentDraft(draftId: string): void {
  sentDrafts.add(draftId);
  clearGuestRequestDraft();
}

export const wasDraftSent = (draftId: string): boolean => sentDrafts.has(draftId);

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
    serviceSlug: linkedSlug,
    categoryId: null,
    subcategoryId: null,
    intakeAnswers: {},
    numberText: {},
    pendingSubmit: false,
  };
}
