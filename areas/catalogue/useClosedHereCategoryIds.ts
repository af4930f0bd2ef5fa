import { useQuery } from '@tanstack/react-query';

import { CLOSED_HERE_QUERY_KEY } from '@/services/catalogue/catalog.cache';
import { getClosedHereCategoryIds } from '@/services/catalogue/catalog.service';
import { CATALOG_QUERY_OPTIONS } from '@/services/config/query-defaults';

/** A request draft, a saved address, or nothing. */
export type JobPlace =
  | {
      latitude?: number | null;
      longitude?: number | null;
      city?: string | null;
      province?: string | null;
    }
  | null
  | undefined;

// One object for all, so that "none" stays the same across renders.
const NONE: ReadonlySet<string> = new Set();
const setOf = (ids: readonly string[] | undefined): ReadonlySet<string> =>
  ids && ids.length > 0 ? new Set(ids) : NONE;

const withoutClosedHere = <Item extends { id: string }>(
  list: readonly Item[],
  closedIds: ReadonlySet<string>,
): Item[] => (closedIds.size === 0 ? [...list] : list.filter(({ id }) => !closedIds.has(id)));

const isFiniteNumber = (value: unknown): value is number => Number.isFinite(value);

/** Which categories can't be booked at a place, or not yet. Without a pin, and after a failure, none are held back. */
export function useClosedHereCategoryIds(place: JobPlace) {
  const { latitude, longitude, city, province } = place ?? {};
  const pin =
    isFiniteNumber(latitude) && isFiniteNumber(longitude) ? { latitude, longitude } : null;

  const query = useQuery({
    queryKey: [...CLOSED_HERE_QUERY_KEY, pin?.latitude ?? null, pin?.longitude ?? null],
    queryFn: () => {
      if (!pin) throw new Error('There is no pin to ask about.');
      return getClosedHereCategoryIds({ ...pin, city, province });
    },
    ...CATALOG_QUERY_OPTIONS,
    enabled: pin !== null,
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
      if (pin) await query.refetch();
    },
    dropClosed: <Item extends { id: string }>(list: readonly Item[]): Item[] =>
      withoutClosedHere(list, closedIds),
  };
}
