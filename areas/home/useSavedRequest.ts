import { useFocusEffect, useRouter } from 'expo-router';
import { useCallback, useState } from 'react';

import { useSentBeforeClosing } from '@/areas/requests/useSentBeforeClosing';
import { requestRoute, Routes } from '@/constants/routes';
import { useCustomerInUse } from '@/services/account/profile-switch.store';
import type { Booking } from '@/services/bookings/booking.types';
import type { Category } from '@/services/catalogue/catalog.service';
import { useBookingStore } from '@/services/requests/booking.store';
import { unsentGuestRequest } from '@/services/requests/guest-request-draft.service';
import { isUnderWay } from '@/services/requests/sends-under-way';
import {
  latestSignedRequestDraft,
  onSignedDraftsChanged,
  prepareSignedRequestResume,
} from '@/services/requests/signed-request-draft.service';
import { useAuthStore } from '@/services/session/auth.store';

/** What was left on the form that works before sign-in, which keeps a draft of its own. */
function visitorDraft() {
  const draft = unsentGuestRequest();
  return draft && !isUnderWay(draft.draftId) ? draft : null;
}

/** The request that the customer left unsent, looked for whenever Home comes to the front. `shown`: the bookings on Home. */
export function useSavedRequest(
  requestFirst: boolean,
  categories: readonly Category[],
  shown: readonly Booking[],
) {
  const router = useRouter();
  const customerId = useCustomerInUse();
  const owner = requestFirst ? customerId : null;
  /** Whose request was found at the last look. */
  const [foundFor, setFoundFor] = useState<string | null>(null);

  const look = useCallback(
    () => setFoundFor(owner && (latestSignedRequestDraft(owner) ?? visitorDraft()) ? owner : null),
    [owner],
  );
  // A new function would count as a new focus.
  const follow = useCallback(() => {
    look();
    return onSignedDraftsChanged(look);
  }, [look]);
  useFocusEffect(follow);
  useSentBeforeClosing(shown, look);

  const resume = () => {
    const draft = owner ? latestSignedRequestDraft(owner) : null;
    const visitors = owner && !draft ? visitorDraft() : null;
    if (visitors) {
      router.push(requestRoute(visitors.serviceSlug));
      return;
    }
    if (!draft || useAuthStore.getState().user?.id !== draft.owner) {
      setFoundFor(null);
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

  return { hasSavedRequest: owner !== null && foundFor === owner, resume };
}
