import { useQuery, useQueryClient } from '@tanstack/react-query';

import { needsBuiltInGroups, serviceFiltersFor } from '@/areas/catalogue/services/service-filters';
import { useBookableCategories } from '@/areas/catalogue/useBookableCategories';
import { getCatalogGroups } from '@/services/catalogue/catalog.service';
import { CATALOG_QUERY_OPTIONS } from '@/services/config/query-defaults';
import { isNotFoundError } from '@/services/http/error-message';
import { NOTIF_UNREAD_KEY } from '@/services/notifications/notification.cache';

/** What can be booked at the job address, and the groups that it falls into. */
export function useServices() {
  const queryClient = useQueryClient();
  const { categories, counts, place, bookable: shown } = useBookableCategories();
  const groups = useQuery({
    queryKey: ['catalog-groups'],
    queryFn: getCatalogGroups,
    ...CATALOG_QUERY_OPTIONS,
  });

  const catalogue = categories.data ?? [];
  const filters = serviceFiltersFor(
    shown,
    groups.data,
    needsBuiltInGroups({
      groups: groups.data,
      isMissing: isNotFoundError(groups.error),
      catalogue,
      shown,
    }),
  );

  return {
    place,
    shown,
    filters,
    isLoaded: categories.data !== undefined,
    hasFailed: categories.isError && catalogue.length === 0,
    isRefreshing: [categories, counts, groups, place.addressesQuery, place.coverage].some(
      ({ isRefetching }) => isRefetching,
    ),
    refresh: () => {
      for (const { refetch } of [categories, counts, groups, place.addressesQuery, place.coverage])
        void refetch();
      void queryClient.refetchQueries({ queryKey: NOTIF_UNREAD_KEY });
    },
  };
}

export type Services = ReturnType<typeof useServices>;
