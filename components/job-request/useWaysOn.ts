import { useRouter } from 'expo-router';

import { Routes } from '@/constants/routes';
import { useOpenWaitingList } from '@/hooks/useOpenWaitingList';
import type { WaitlistPlace } from '@/stores/waitlist-flow.store';
import { placeForService } from '@/utils/waitlist-place';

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
