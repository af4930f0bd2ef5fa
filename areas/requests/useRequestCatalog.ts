import { useQuery, useQueryClient, type QueryClient } from '@tanstack/react-query';
import { useState } from 'react';

import { useCatalogCategories } from '@/areas/catalogue/useCatalogCategories';
import { CATEGORIES_QUERY_KEY, categoryDetailQuery } from '@/services/catalogue/catalog.cache';
import { ApiError } from '@/services/http/api-client.service';

/** Whether a category takes requests, as far as the freshest answer says. */
interface Verdict {
  categoryId: string;
  receivedAt: number;
  closed: boolean;
}

/** Of two answers the later counts; of two from the same moment, the one that says closed. */
const newer = (known: Verdict | null, next: Verdict | null): Verdict | null => {
  if (!next || !known) return next ?? known;
  const isLater = next.receivedAt > known.receivedAt;
  const isStricter = next.receivedAt === known.receivedAt && next.closed && !known.closed;
  return isLater || isStricter ? next : known;
};

/** Whether the category's page was opened so lately that the whole list would tell nothing new. */
function hasFreshDetail(
  queryClient: QueryClient,
  categoryId: string | null,
  categorySlug: string | null,
): boolean {
  if (!categoryId) return false;
  const detail = queryClient.getQueryState(categoryDetailQuery(categorySlug).queryKey);
  const listReceivedAt = queryClient.getQueryState(CATEGORIES_QUERY_KEY)?.dataUpdatedAt ?? 0;
  return detail?.data?.categoryId === categoryId && detail.dataUpdatedAt >= listReceivedAt;
}

const isUnknownCategory = (error: unknown): boolean =>
  error instanceof ApiError && error.status === 404 && error.message === 'Category not found.';

/** What the catalogue says about the category that is asked for, and whether it takes requests at all. */
export function useRequestCatalog(categoryId: string | null, categorySlug: string | null) {
  const queryClient = useQueryClient();
  const chosen = `${categoryId}/${categorySlug}`;
  const decide = () => ({
    chosen,
    readsDetail: hasFreshDetail(queryClient, categoryId, categorySlug),
  });
  const [decided, setDecided] = useState(decide);
  if (decided.chosen !== chosen) setDecided(decide());
  const { readsDetail } = decided;

  const list = useCatalogCategories({ enabled: Boolean(categoryId) && !readsDetail });
  const category = list.data?.find(({ id }) => id === categoryId);
  const slug = categorySlug ?? category?.slug ?? null;
  const detail = useQuery({
    ...categoryDetailQuery(slug),
    enabled: readsDetail && slug !== null,
  });
  const linked = categoryId && detail.data?.categoryId === categoryId ? detail.data : undefined;

  const [known, setKnown] = useState<Verdict | null>(null);
  const says = (closed: boolean, receivedAt: number): Verdict | null =>
    categoryId ? { categoryId, receivedAt, closed } : null;
  let verdict = known?.categoryId === categoryId ? known : null;
  if (list.data && (!category || category.showToCustomers !== undefined))
    verdict = newer(verdict, says(!category?.showToCustomers, list.dataUpdatedAt));
  if (linked?.showToCustomers !== undefined)
    verdict = newer(verdict, says(!linked.showToCustomers, detail.dataUpdatedAt));
  if (linked && isUnknownCategory(detail.error))
    verdict = newer(verdict, says(true, detail.errorUpdatedAt));
  // Kept, so that an older answer can't open again what a newer one closed.
  if (verdict && verdict !== known) setKnown(verdict);

  return {
    category,
    linked,
    slug,
    /** The list is no older than the detail. */
    listReceivedLast: list.dataUpdatedAt >= detail.dataUpdatedAt,
    catalogClosed: verdict?.closed === true,
  };
}
