import { useRouter } from 'expo-router';
import { useEffect, useRef } from 'react';

import { useRequestFirstBookingState } from '@/areas/catalogue/useRequestFirstBooking';
import { Routes } from '@/constants/routes';

/** "leaving": services are asked for by a request, and its form takes the screen's place. */
export type FixedPriceFlowState = 'checking' | 'leaving' | 'stay';

/** Keeps the screens of a fixed-price booking closed unless the service books at a fixed price. */
export function useFixedPriceFlowGuard(): FixedPriceFlowState {
  const router = useRouter();
  const { requestFirst, settled } = useRequestFirstBookingState();
  const hasLeft = useRef(false);
  const flow = !settled ? 'checking' : requestFirst ? 'leaving' : 'stay';

  useEffect(() => {
    if (flow !== 'leaving' || hasLeft.current) return;
    hasLeft.current = true;
    router.replace(Routes.CUSTOMER.BOOKING_JOB_REQUEST);
  }, [flow, router]);

  return flow;
}
