import { useRouter } from 'expo-router';

import { Routes } from '@/constants/routes';
import { WaitlistRoutes } from '@/constants/waitlist-routes';
import { useWaitlistFlow, type WaitlistPlace } from '@/stores/waitlist-flow.store';

/** The ways on from a place or a service that takes no requests. */
export function useWaysOn(categoryId: string | null, serviceSlug: string | null) {
  const router = useRouter();
  return {
    openWaitingList: (place: WaitlistPlace) => {
      if (!categoryId) return;
      useWaitlistFlow.getState().setComingSoon({
        ...place,
        serviceCategoryIds: [categoryId],
        ...(serviceSlug ? { serviceSlug } : {}),
      });
      router.push(WaitlistRoutes.CUSTOMER_COMING_SOON);
    },
    pickAnotherService: () => router.replace(Routes.CUSTOMER.SERVICES),
    openAddressPicker: () => router.push(Routes.CUSTOMER.ADDRESS_PICKER),
    getHelp: () => router.push(Routes.CUSTOMER.HELP),
  };
}
