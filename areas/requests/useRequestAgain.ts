import { useRouter } from 'expo-router';

import { Routes } from '@/constants/routes';
import { useBookingStore } from '@/services/requests/booking.store';
import type { EarlierBooking } from '@/services/requests/request-draft';

interface RequestAgainOptions {
  /** Takes the place of the current screen. */
  replace?: boolean;
  preserveSchedule?: boolean;
}

/** Opens the job request form with what an earlier booking asked for. */
export function useRequestAgain() {
  const router = useRouter();
  return (
    booking: EarlierBooking,
    { replace = false, preserveSchedule = false }: RequestAgainOptions = {},
  ) => {
    useBookingStore
      .getState()
      .prefillRequestFrom(booking, preserveSchedule ? { preserveSchedule } : undefined);
    if (replace) router.replace(Routes.CUSTOMER.BOOKING_JOB_REQUEST);
    else router.push(Routes.CUSTOMER.BOOKING_JOB_REQUEST);
  };
}
