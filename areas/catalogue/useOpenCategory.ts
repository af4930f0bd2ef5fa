import { useRouter } from 'expo-router';

import type { CustomerServiceCoverage } from '@/areas/catalogue/useCustomerServiceCoverage';
import { useOpenWaitingList } from '@/areas/places/useOpenWaitingList';
import { buildRoute, Routes } from '@/constants/routes';
import { customerCategoryLabel } from '@/services/catalogue/customer-category-label';
import { placeForService } from '@/services/places/waitlist-place';
import { useBookingStore } from '@/services/requests/booking.store';

type Place = Pick<CustomerServiceCoverage, 'coverage' | 'waitlistPlace'>;
type Category = Parameters<ReturnType<typeof useBookingStore.getState>['startRequestFor']>[0];

/** Where a category of the catalogue leads: to its services, to a request, or to the waiting list of the job address. */
export function useOpenCategory({ coverage, waitlistPlace }: Place, requestFirst: boolean) {
  const router = useRouter();
  const openWaitingList = useOpenWaitingList();

  /** Never without a place to wait at. */
  const isComingSoon = (categoryId: string | null | undefined): boolean =>
    waitlistPlace !== null && coverage.comingSoonIds.has(categoryId ?? '');

  const showComingSoon = (categoryId: string, slug: string | null | undefined) => {
    if (waitlistPlace) openWaitingList(placeForService(waitlistPlace, categoryId, slug));
  };

  const browse = (category: Category) => {
    const { id, slug } = category;
    useBookingStore.getState().setCategory(id, customerCategoryLabel(category), slug);
    router.push(buildRoute(Routes.CUSTOMER.CATEGORY, { id: slug }));
  };

  const openCategory = (category: Category) => {
    if (isComingSoon(category.id)) {
      showComingSoon(category.id, category.slug);
    } else if (requestFirst) {
      useBookingStore.getState().startRequestFor(category);
      router.push(Routes.CUSTOMER.BOOKING_JOB_REQUEST);
    } else {
      browse(category);
    }
  };

  return { isComingSoon, showComingSoon, browse, openCategory };
}
