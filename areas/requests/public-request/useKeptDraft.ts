import { useEffect, useEffectEvent, useRef, useState } from 'react';

import type { JobMediaUploads } from '@/areas/media/useJobMediaUploads';
import { wasDraftSent } from '@/areas/requests/public-request/visitor-draft';
import { useScreenFocused } from '@/hooks/useScreenFocused';
import { useCustomerInUse } from '@/services/account/profile-switch.store';
import { loadGuestMediaBlobs } from '@/services/media/guest-media.service';
import {
  hasPendingGuestRequestSubmit,
  noteGuestFiles,
  saveGuestRequestDraft,
  takeGuestRequestDraft,
  wereGuestFilesPicked,
  type GuestRequestDraft,
} from '@/services/requests/guest-request-draft.service';
import { useAuthStore } from '@/services/session/auth.store';

type DraftContent = Omit<
  GuestRequestDraft,
  'version' | 'stagedMediaIds' | 'pendingSubmit' | 'updatedAt'
>;

/** Stores what is on the form with every change, for as long as the form is in front and not sent. */
export function useKeptDraft(content: DraftContent, { items, hydrateStaged }: JobMediaUploads) {
  const { draftId } = content;
  const isFocused = useScreenFocused();
  const userId = useAuthStore(({ user }) => user?.id);
  const customerId = useCustomerInUse();
  /** The customer who went on with it: their own address may be on it. */
  const owner = useRef<string | null>(null);
  const staged = items.filter(({ status }) => status === 'staged');
  const kept = { ...content, stagedMediaIds: staged.map(({ localId }) => localId) };

  const save = (pendingSubmit: boolean) => {
    saveGuestRequestDraft({ ...kept, version: 1, pendingSubmit, updatedAt: Date.now() });
    if (owner.current) takeGuestRequestDraft(owner.current);
  };
  const autosave = useEffectEvent(() => {
    if (wasDraftSent(draftId)) return;
    owner.current ??= customerId;
    // Once they are signed out it stays on this form only: the next person at this phone must not find it.
    if (owner.current && owner.current !== userId) return;
    // The sign-in screens may have taken back the wish to send, so the stored one counts.
    save(hasPendingGuestRequestSubmit());
  });
  const text = JSON.stringify(kept);
  useEffect(() => {
    if (isFocused) autosave();
  }, [isFocused, text, customerId]);

  // A form that starts without files says nothing about those that the closed app has lost.
  const [mayLackFiles, setMayLackFiles] = useState(wereGuestFilesPicked);
  const hasFiles = items.length > 0;
  if (hasFiles && mayLackFiles) setMayLackFiles(false);
  const hadFiles = useRef(false);
  useEffect(() => {
    if (hasFiles || hadFiles.current) noteGuestFiles(hasFiles);
    hadFiles.current = hasFiles;
  }, [hasFiles]);

  const [isMediaRestored, setIsMediaRestored] = useState(false);
  useEffect(() => {
    let isOpen = true;
    loadGuestMediaBlobs(draftId)
      .then((records) => isOpen && hydrateStaged(records))
      .catch(() => {})
      .finally(() => isOpen && setIsMediaRestored(true));
    return () => {
      isOpen = false;
    };
  }, [draftId, hydrateStaged]);

  return { isMediaRestored, lacksFiles: isMediaRestored && mayLackFiles, save };
}
