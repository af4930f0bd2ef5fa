import { useQuery } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useState } from 'react';

import type { Booking } from '@/services/bookings/booking.types';
import { listBookingMedia } from '@/services/media/job-media.service';
import { wereGuestFilesPicked } from '@/services/requests/guest-request-draft.service';
import { findUnanswered, mayHaveArrived } from '@/services/requests/sent-request.service';
import type { SignedRequestDraft } from '@/services/requests/signed-request-draft.service';

type Draft = Pick<SignedRequestDraft, 'requestId' | 'description' | 'when'> & {
  categoryId: string | null;
};

/**
 * Whether the request came without what the visitor picked. An earlier try may have had it, and where the service doesn't
 * say, it counts as missing if the phone `hasLostFiles`, as it does when the app is closed.
 */
export async function lacksPickedFiles(bookingId: string, hasLostFiles: boolean): Promise<boolean> {
  if (!wereGuestFilesPicked()) return false;
  const media = await listBookingMedia(bookingId).catch(() => null);
  return media ? media.items.length === 0 : hasLostFiles;
}

export async function findArrived(draft: Draft | null) {
  const preferredWindow = draft?.when.window;
  if (!draft?.categoryId || !preferredWindow) return null;
  const { requestId, categoryId, description } = draft;
  const booking = await findUnanswered(requestId, { categoryId, description, preferredWindow });
  return booking && { booking, lacksFiles: await lacksPickedFiles(booking.id, true) };
}

/** Tells of the request that a continued draft has become, where an earlier try of sending it arrived and nobody heard. */
export function useArrivedRequest(
  draft: Draft | null,
  onArrived: (booking: Booking, lacksFiles: boolean) => void,
): void {
  const [isInDoubt] = useState(() => draft !== null && mayHaveArrived(draft.requestId));
  const { data: arrived } = useQuery({
    queryKey: ['unanswered-request', draft?.requestId],
    queryFn: () => findArrived(draft),
    enabled: isInDoubt,
    gcTime: 0,
  });
  const tell = useEffectEvent(onArrived);
  useEffect(() => {
    if (arrived) tell(arrived.booking, arrived.lacksFiles);
  }, [arrived]);
}
