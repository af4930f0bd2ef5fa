import { useQuery } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useState } from 'react';

import { closeSentDraft } from '@/areas/requests/public-request/visitor-draft';
import { useAnnounceRequest } from '@/areas/requests/request-form/useAnnounceRequest';
import { findArrived } from '@/areas/requests/request-form/useArrivedRequest';
import { useScreenFocused } from '@/hooks/useScreenFocused';
import type { Booking } from '@/services/bookings/booking.types';
import {
  hasPendingGuestRequestSubmit,
  readGuestRequestDraft,
} from '@/services/requests/guest-request-draft.service';
import { isUnderWay } from '@/services/requests/sends-under-way';
import { mayHaveArrived } from '@/services/requests/sent-request.service';
import { useAuthStore } from '@/services/session/auth.store';

/**
 * For whoever closed the app while it sent what they had written as a visitor: once the request is among the bookings
 * that are `shown`, they hear that it is in, and that its photos are not.
 */
export function useSentBeforeClosing(shown: readonly Booking[], onTold: () => void): void {
  const isFocused = useScreenFocused();
  const announce = useAnnounceRequest();
  const [draft] = useState(() => (hasPendingGuestRequestSubmit() ? readGuestRequestDraft() : null));
  /** Whoever has opened the form since then has heard it there. */
  const isInDoubt = () =>
    draft !== null &&
    hasPendingGuestRequestSubmit() &&
    mayHaveArrived(draft.draftId) &&
    !isUnderWay(draft.draftId);

  const { data: arrived } = useQuery({
    queryKey: ['unanswered-request', draft?.draftId, shown.map(({ id }) => id)],
    queryFn: () =>
      draft && isInDoubt() ? findArrived({ ...draft, requestId: draft.draftId }) : null,
    enabled: draft !== null && isFocused && shown.length > 0,
    gcTime: 0,
  });
  const tell = useEffectEvent((found: NonNullable<typeof arrived>) => {
    const { user } = useAuthStore.getState();
    if (!draft || !user || !isInDoubt()) return;
    closeSentDraft(draft.draftId);
    announce(found, user);
    onTold();
  });
  useEffect(() => {
    if (arrived && isFocused) tell(arrived);
  }, [arrived, isFocused]);
}
