import { useEffect, useReducer, useState } from 'react';

import type { FormStart } from '@/areas/requests/job-request/form-start';
import type { JobArea } from '@/areas/requests/job-request/useJobArea';
import type { RequestFields } from '@/areas/requests/request-form/fields';
import { useOnReturn } from '@/hooks/useOnReturn';
import { saveQuoteDraft } from '@/services/requests/quote-draft.service';
import type { RequestDraft } from '@/services/requests/request-draft';
import {
  currentSignedRequestSession,
  saveSignedRequestDraft,
  signedRequestWasClosed,
  type SignedRequestDraft,
} from '@/services/requests/signed-request-draft.service';
import { useAuthStore } from '@/services/session/auth.store';

type Kept = {
  start: FormStart;
  draft: RequestDraft;
  slug: string | null;
  fields: RequestFields;
  area: JobArea;
  savedJobTypeId: string | null;
  hasInput: boolean;
  /** Files that have to be picked again when the draft is continued. */
  hadMedia: boolean;
  /** Sent or given up: nothing is saved any more. */
  isClosed: boolean;
  isFocused: boolean;
};

export const isStillOwner = (owner: string): boolean => useAuthStore.getState().user?.id === owner;

const isOpenFor = ({ owner, requestSession }: FormStart): boolean =>
  isStillOwner(owner) && currentSignedRequestSession(owner, requestSession);

function whichAddress({ resumed }: FormStart, draft: RequestDraft) {
  if (draft.address)
    return { savedAddressId: draft.savedAddressId, needsNewAddress: !draft.savedAddressId };
  return {
    savedAddressId: draft.savedAddressId ?? resumed?.savedAddressId ?? null,
    needsNewAddress: resumed?.needsNewAddress ?? false,
  };
}

/** Saves the request on the phone with every change, so that it can be continued for 24 hours. */
export function useDraftKeeping(kept: Kept) {
  const { start, draft, slug, fields, area, savedJobTypeId, hasInput } = kept;
  const { owner, resumed, clientRequestId, entry } = start;
  /** Whether the last save went well; null until one has. */
  const [isSaved, noteSave] = useReducer(
    (before: boolean | null, wentWell: boolean) => wentWell || (before === null ? null : false),
    resumed ? true : null,
  );
  const [hasSessionEnded, setHasSessionEnded] = useState(false);
  useOnReturn(() => setHasSessionEnded(!currentSignedRequestSession(owner, start.requestSession)));

  const hasChosenAddress =
    draft.savedAddressId !== null &&
    draft.savedAddressId !== area.autoAddressId &&
    draft.savedAddressId !== start.savedAddressId;
  const isWorthKeeping =
    isSaved !== null ||
    hasInput ||
    draft.subcategoryId !== null ||
    hasChosenAddress ||
    area.town !== null ||
    Object.values(fields.numberText).some((text) => text !== '');

  const { whenMessage: _, ...typed } = fields;
  const record: SignedRequestDraft | null =
    isWorthKeeping && !kept.isClosed && draft.categoryId && slug
      ? {
          owner,
          categoryId: draft.categoryId,
          serviceSlug: slug,
          localityId: start.entryTown,
          ...(area.town ? { checkedLocalityId: area.town } : {}),
          sourceBookingId: start.sourceBookingId,
          requestId: clientRequestId,
          starter: resumed?.starter ?? '',
          ...typed,
          subcategoryId: draft.subcategoryId ?? savedJobTypeId,
          ...whichAddress(start, draft),
          reattach: kept.hadMedia,
        }
      : null;
  // Saved again only when it says something else.
  const recordText = record && JSON.stringify(record);
  // An older draft gives way to what somebody fills in, not to a form that was only looked at.
  const replacedId = hasInput ? start.storedRequestId : null;

  useEffect(() => {
    if (recordText === null || !kept.isFocused || !isOpenFor(start)) return;
    noteSave(saveSignedRequestDraft(JSON.parse(recordText), replacedId));
  }, [recordText, replacedId, kept.isFocused, start]);

  return {
    isSaved: isSaved === true,
    hasSessionEnded,
    /** The website's visitor finds these words again when they come back from there. */
    keepDescription: (description: string) => {
      if (!entry || kept.isClosed || !isOpenFor(start)) return;
      if (!signedRequestWasClosed(owner, clientRequestId))
        saveQuoteDraft(entry, description, owner, clientRequestId);
    },
  };
}
