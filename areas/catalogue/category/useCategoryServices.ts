import { useQuery } from '@tanstack/react-query';
import { useRouter } from 'expo-router';
import { useEffect, useRef } from 'react';

import { chooseService } from '@/areas/catalogue/service-choice';
import { useRequestFirstBookingState } from '@/areas/catalogue/useRequestFirstBooking';
import { Routes } from '@/constants/routes';
import { usePull } from '@/hooks/usePull';
import { useScreenFocused } from '@/hooks/useScreenFocused';
import { categoryDetailQuery } from '@/services/catalogue/catalog.cache';
import type { Subcategory } from '@/services/catalogue/catalog.service';
import { customerCategoryLabel } from '@/services/catalogue/customer-category-label';
import { isNotFoundError } from '@/services/http/error-message';
import { useBookingStore } from '@/services/requests/booking.store';

/**
 * One category of the catalogue. Where there is no service to choose (the customer asks for the whole category, or it
 * has none), its request starts by itself and the form takes this screen's place.
 */
export function useCategoryServices(slug: string) {
  const router = useRouter();
  const { requestFirst, settled } = useRequestFirstBookingState();
  const { data, error, isLoadingError, isPending, refetch } = useQuery(categoryDetailQuery(slug));
  const pull = usePull(refetch);
  const draftName = useBookingStore((state) => state.draft.categoryName);

  const isHidden = data?.showToCustomers === false;
  const isEmpty = data?.subcategories?.length === 0;
  const canAskForAll = data?.categoryId !== undefined && !isHidden;
  const startsAtOnce = canAskForAll && (isEmpty || (requestFirst && settled));
  // The form replaces whatever is in front: a chat that was opened while this loaded must stay.
  const isFocused = useScreenFocused();

  const hasStarted = useRef(false);
  useEffect(() => {
    if (!startsAtOnce || !isFocused || !data?.categoryId || hasStarted.current) return;
    hasStarted.current = true;
    const { categoryId: id, categoryName: name } = data;
    const { customerLabel, requestPrefill, photoUrl, photoCredit } = data;
    useBookingStore
      .getState()
      .startRequestFor({ id, name, slug, customerLabel, requestPrefill, photoUrl, photoCredit });
    router.replace(Routes.CUSTOMER.BOOKING_JOB_REQUEST);
  }, [startsAtOnce, isFocused, data, slug, router]);

  /** Returns the route of the form that comes next. */
  const choose = (service: Subcategory): string => {
    const { draft, setCategory } = useBookingStore.getState();
    const { categoryId, categoryName, categorySlug } = service;
    const ownerId = categoryId || data?.categoryId;
    // The screen before has set this category, or has left another one in the draft.
    if (ownerId && (categoryId || ownerId !== draft.categoryId)) {
      const name = data?.customerLabel?.trim() || categoryName || data?.categoryName;
      setCategory(
        ownerId,
        name || draft.categoryName || '',
        categorySlug || slug || draft.categorySlug || '',
      );
    }
    return chooseService(service, requestFirst);
  };

  return {
    title: data
      ? customerCategoryLabel({ name: data.categoryName, customerLabel: data.customerLabel })
      : draftName || 'Services',
    services: data?.subcategories ?? [],
    requestFirst,
    isHidden,
    isLoading: isPending || startsAtOnce || (canAskForAll && requestFirst && !settled),
    isMissing: isNotFoundError(error),
    hasFailed: isLoadingError,
    pull,
    choose,
  };
}
