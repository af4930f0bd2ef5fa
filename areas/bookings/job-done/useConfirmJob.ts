import { useIsMutating, useMutation, useQueryClient } from '@tanstack/react-query';
import { useEffect, useRef, useState } from 'react';

import { type ConfirmationCheck, provenBy } from '@/areas/bookings/job-done/job-done-rules';
import { useIsMounted } from '@/hooks/useIsMounted';
import {
  bookingChanged,
  bookingKeys,
  bookingListsChanged,
  showBooking,
} from '@/services/bookings/booking.cache';
import { confirmJob, getBookingById } from '@/services/bookings/booking.service';
import type { Booking } from '@/services/bookings/booking.types';
import { ApiError } from '@/services/http/api-client.service';
import { getErrorMessage, isGoneError } from '@/services/http/error-message';
import { isLostAnswer } from '@/services/http/lost-answer';
import { isSignedInAs } from '@/services/session/signed-in-account';
import { showToast } from '@/services/toast.service';

/** The refusal may be the answer to the second of two copies. */
const mayBeConfirmed = (error: unknown): boolean =>
  isLostAnswer(error) || (error instanceof ApiError && [404, 409].includes(error.status));

/** Confirms a finished job. When nobody can say whether that arrived, the booking is read before anything is said. */
export function useConfirmJob(booking: Booking | undefined, ownerId: string | null) {
  const queryClient = useQueryClient();
  const isMounted = useIsMounted();
  const [isConfirmed, setIsConfirmed] = useState(false);
  const [check, setCheck] = useState<ConfirmationCheck | null>(null);
  const running = useRef<AbortController | null>(null);
  useEffect(() => () => running.current?.abort(), []);

  const isOwner = () => isSignedInAs(ownerId);

  async function checkConfirmation(): Promise<void> {
    if (!isMounted() || running.current) return;
    if (!booking?.providerId || ownerId === null || booking.customerId !== ownerId || !isOwner()) {
      setCheck('unavailable');
      return;
    }
    const { signal } = (running.current = new AbortController());
    const isCurrent = () => isMounted() && !signal.aborted && isOwner();
    setCheck('checking');
    let result: ConfirmationCheck = 'unknown';
    try {
      const now = await getBookingById(booking.id, { auth: 'session-no-replay', signal });
      const proven = provenBy(now, booking);
      if (proven) {
        result = proven;
        await showBooking(queryClient, now, isCurrent);
      }
    } catch (error) {
      if (isGoneError(error)) result = 'unavailable';
    }
    running.current = null;
    if (!isCurrent()) return;
    setCheck(result);
    if (result === 'confirmed' || result === 'changed') void bookingListsChanged(queryClient);
    else {
      const { booking: queryKey } = bookingKeys(booking.id);
      void queryClient.invalidateQueries({ queryKey, exact: true, refetchType: 'none' });
    }
  }

  // Known to every screen about this booking, also after this one was left.
  const mutationKey = ['confirm-job', booking?.id];
  const { mutate } = useMutation({
    mutationKey,
    mutationFn: confirmJob,
    onSuccess: (_answer, id) => {
      if (!isOwner()) return;
      setIsConfirmed(true);
      void bookingChanged(queryClient, id);
    },
    onError: (error) => {
      if (!isMounted()) return;
      if (mayBeConfirmed(error)) void checkConfirmation();
      else showToast(getErrorMessage(error, "Couldn't confirm the job. Try again."), 'error');
    },
  });

  return {
    isConfirmed,
    isConfirming: useIsMutating({ mutationKey }) > 0,
    confirm: () => {
      const isBusy = queryClient.isMutating({ mutationKey }) > 0;
      if (booking && !isBusy && check === null) mutate(booking.id);
    },
    check,
    checkAgain: () => void checkConfirmation(),
  };
}
