import { useFocusEffect, useRouter } from 'expo-router';
import { useCallback, useState } from 'react';

import { Routes } from '@/constants/routes';
import type { Category } from '@/services/catalogue/catalog.service';
import { useBookingStore } from '@/services/requests/booking.store';
import {
  latestSignedRequestDraft,
  onSignedDraftsChanged,
  prepareSignedRequestResume,
  type SignedRequestDraft,
} from '@/services/requests/signed-request-draft.service';
import { useAuthStore } from '@/services/session/auth.store';

/** The request that the customer left unsent, looked for whenever Home comes to the front. */
export function useSavedRequest(requestFirst: boolean, categories: readonly Category[]) {
  const router = useRouter();
  const user = useAuthStore((state) => state.user);
  const owner = requestFirst && user?.role === 'customer' ? user.id : null;
  const [saved, setSaved] = useState<SignedRequestDraft | null>(null);

  // A new function would count as a new focus.
  const follow = useCallback(() => {
    const look = () => setSaved(owner ? latestSignedRequestDraft(owner) : null);
    look();
    return onSignedDraftsChanged(look);
  }, [owner]);
  useFocusEffect(follow);

  const resume = () => {
    const draft = owner ? latestSignedRequestDraft(owner) : null;
    if (!draft || useAuthStore.getState().user?.id !== draft.owner) {
      setSaved(null);
      return;
    }
    prepareSignedRequestResume(draft);
    const store = useBookingStore.getState();
    store.reset();
    const category = categories.find(
      ({ id, slug }) => id === draft.categoryId || slug === draft.serviceSlug,
    );
    if (category) store.startRequestFor(category);
    else store.setCategory(draft.categoryId, draft.serviceSlug, draft.serviceSlug);
    router.push(Routes.CUSTOMER.BOOKING_JOB_REQUEST);
  };

  return { hasSavedRequest: saved !== null && saved.owner === owner, resume };
}
