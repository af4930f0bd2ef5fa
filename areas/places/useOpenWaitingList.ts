import { useRouter } from 'expo-router';

import { WaitlistRoutes } from '@/areas/places/waitlist-routes';
import { useIsInFront } from '@/hooks/useIsInFront';
import { useWaitlistFlow, type WaitlistPlace } from '@/services/places/waitlist-flow.store';
import type { WaitlistRole } from '@/services/places/waitlist.service';

const COMING_SOON: Readonly<Record<WaitlistRole, string>> = {
  customer: WaitlistRoutes.CUSTOMER_COMING_SOON,
  provider: WaitlistRoutes.PROVIDER_COMING_SOON,
};

/**
 * Leads on from a place that isn't open: to the screen that says so and has the waiting list. False where an answer came
 * so late that the person is looking at something else.
 */
export function useOpenWaitingList(role: WaitlistRole = 'customer') {
  const router = useRouter();
  const isInFront = useIsInFront();
  return (place: WaitlistPlace, justOutside = false, reason?: string): boolean => {
    if (!isInFront()) return false;
    useWaitlistFlow.getState().setComingSoon(place, justOutside, reason);
    router.push(COMING_SOON[role]);
    return true;
  };
}
