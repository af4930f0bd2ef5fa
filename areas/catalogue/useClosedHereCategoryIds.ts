import { skipToken, useQuery } from '@tanstack/react-query';

import { CLOSED_HERE_QUERY_KEY } from '@/services/catalogue/catalog.cache';
import { getClosedHereCategoryIds } from '@/services/catalogue/catalog.service';
import { CATALOG_QUERY_OPTIONS } from '@/services/config/query-defaults';
import type { KnownPlace } from '@/services/places/job-place';
import { hasPin } from '@/services/places/saved-addresses.service';

// One object for all, so that "none" stays the same across renders.
const NONE: ReadonlySet<string> = new Set();
const setOf = (ids: readonly string[] | undefined): ReadonlySet<string> =>
  ids && ids.length > 0 ? new Set(ids) : NONE;

const withoutClosedHere = <Item extends { id: string }>(
  list: readonly Item[],
  closedIds: ReadonlySet<string>,
): Item[] => (closedIds.size === 0 ? [...list] : list.filter(({ id }) => !closedIds.has(id)));

/** Which categories can't be booked at a place, or not yet. Without a pin, and after a failure, none are held back. */
export function useClosedHereCategoryIds(place: KnownPlace | null | undefined) {
  const pinned = place && hasPin(place) ? place : null;

  const query = useQuery({
    queryKey: [...CLOSED_HERE_QUERY_KEY, pinned?.latitude ?? null, pinned?.longitude ?? null],
    queryFn: pinned ? () => getClosedHereCategoryIds(pinned) : skipToken,
    ...CATALOG_QUERY_OPTIONS,
  });
  const { data, dataUpdatedAt, isLoading, isError, isRefetching } = query;
  const closedIds = setOf(data?.closedCategoryIds);

  return {
    areaId: data?.areaId ?? null,
    outsideEveryArea: !isError && data?.outsideEveryArea === true,
    closedIds,
    comingSoonIds: setOf(data?.comingSoonCategoryIds),
    dataUpdatedAt,
    isLoading,
    isError,
    isRefetching,
    refetch: async (): Promise<void> => {
      if (pinned) await query.refetch();
    },
    dropClosed: <Item extends { id: string }>(list: readonly Item[]): Item[] =>
      withoutClosedHere(list, closedIds),
  };
}
