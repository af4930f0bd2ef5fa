import { useRouter } from 'expo-router';

import { useOpenWaitingList } from '@/areas/places/useOpenWaitingList';
import { Routes } from '@/constants/routes';
import type { WaitlistPlace } from '@/services/places/waitlist-flow.store';
import { placeForService } from '@/services/places/waitlist-place';

/** The ways on from a place or a service that takes no requests. */
export function useWaysOn(categoryId: string | null, serviceSlug: string | null) {
  const router = useRouter();
  const openWaitingList = useOpenWaitingList();
  return {
    openWaitingList: (place: WaitlistPlace) => {
      if (categoryId) openWaitingList(placeForService(place, categoryId, serviceSlug));
    },
    pickAnotherService: () => router.replace(Routes.CUSTOMER.SERVICES),
    openAddressPicker: () => router.push(Routes.CUSTOMER.ADDRESS_PICKER),
    getHelp: () => router.push(Routes.CUSTOMER.HELP),
  };
}
