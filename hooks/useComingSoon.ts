import { useRouter } from 'expo-router';

import { WaitlistRoutes } from '@/constants/waitlist-routes';
import type { CustomerServiceCoverage } from '@/hooks/useCustomerServiceCoverage';
import { useWaitlistFlow } from '@/stores/waitlist-flow.store';

type Place = Pick<CustomerServiceCoverage, 'coverage' | 'waitlistPlace'>;

/** The categories that are still to come at the job address, and the way to their waiting list. */
export function useComingSoon({ coverage, waitlistPlace }: Place) {
  const router = useRouter();
  return {
    /** Never without a place to wait at. */
    isComingSoon: (categoryId: string | null | undefined): boolean =>
      waitlistPlace !== null && coverage.comingSoonIds.has(categoryId ?? ''),
    showComingSoon: (categoryId: string, slug: string | null | undefined) => {
      if (!waitlistPlace) return;
      useWaitlistFlow.getState().setComingSoon({
        ...waitlistPlace,
        serviceCategoryIds: [categoryId],
        ...(slug ? { serviceSlug: slug } : {}),
      });
      router.push(WaitlistRoutes.CUSTOMER_COMING_SOON);
    },
  };
}
