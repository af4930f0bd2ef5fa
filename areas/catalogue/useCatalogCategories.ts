import { queryOptions, useQuery } from '@tanstack/react-query';

import { getCategories, getSubcategories } from '@/services/catalogue/catalog.service';
import { CATALOG_QUERY_OPTIONS } from '@/services/config/query-defaults';

/** One cached list for all readers; one that can live with older categories brings a stale time of its own. */
export const CATEGORIES_QUERY_KEY = ['categories'] as const;

export function useCatalogCategories({ enabled = true } = {}) {
  return useQuery({
    queryKey: CATEGORIES_QUERY_KEY,
    queryFn: getCategories,
    ...CATALOG_QUERY_OPTIONS,
    enabled,
  });
}

/** One category with its services. Its own page and the request forms read the same entry. */
export const categoryDetailQuery = (slug: string | null) =>
  queryOptions({
    queryKey: ['subcategories', slug],
    queryFn: () => getSubcategories(slug ?? ''),
    ...CATALOG_QUERY_OPTIONS,
    enabled: Boolean(slug),
  });
