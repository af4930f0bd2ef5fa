import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';

import type { FormStart } from '@/areas/requests/job-request/form-start';
import { useScreenFocused } from '@/hooks/useScreenFocused';
import { categoryDetailQuery } from '@/services/catalogue/catalog.cache';
import { useBookingStore } from '@/services/requests/booking.store';
import type { RequestDraft } from '@/services/requests/request-draft';

/** Brings back the job type of a continued draft, once the catalogue has confirmed it. */
export function useSavedJobType({ resumed }: FormStart, draft: RequestDraft, slug: string | null) {
  const [savedId, setSavedId] = useState(
    draft.subcategoryId ? null : (resumed?.subcategoryId ?? null),
  );
  const isRestoring = savedId !== null && !draft.subcategoryId;
  // Brought back once: the customer may let go of it afterwards.
  if (savedId !== null && draft.subcategoryId) setSavedId(null);
  const { data, isError, isFetching, refetch } = useQuery({
    ...categoryDetailQuery(slug),
    enabled: isRestoring && slug !== null,
    retry: false,
  });
  const found =
    isRestoring && data?.categoryId === draft.categoryId && data?.showToCustomers !== false
      ? data?.subcategories?.find(
          ({ id, categoryId }) => id === savedId && categoryId === draft.categoryId,
        )
      : undefined;

  const isFocused = useScreenFocused();
  useEffect(() => {
    if (!found || !isFocused) return;
    const { id, name, basePrice, pricingType, description } = found;
    useBookingStore
      .getState()
      .setSubcategory(id, name, basePrice ?? 0, { pricingType, description });
  }, [found, isFocused]);

  return {
    savedId,
    isRestoring,
    isReading: isFetching,
    hasFailed: isError,
    retry: () => void refetch(),
    drop: () => setSavedId(null),
  };
}
