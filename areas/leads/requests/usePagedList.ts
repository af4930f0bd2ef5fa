import { type QueryKey, useQuery, useQueryClient } from '@tanstack/react-query';

import { useOneAtATime } from '@/hooks/useOneAtATime';
import { usePollWhileFocused } from '@/hooks/usePollWhileFocused';
import { useRefetchOnFocusWhenStale } from '@/hooks/useRefetchOnFocusWhenStale';
import { useRequestConfig } from '@/hooks/useRequestConfig';
import { editCached } from '@/utils/edit-cached';

const STALE_MS = 15_000;

type PagedRecord = { total: number; page: number; pageSize: number };

/** Where a list comes from, and how its items stand in what is cached. */
export type PagedSource<Pages extends PagedRecord, Item> = {
  queryKey: QueryKey;
  read: (page?: number, pageSize?: number) => Promise<Pages>;
  idOf: (item: Item) => string;
  itemsOf: (pages: Pages) => Item[];
  withItems: (pages: Pages, items: Item[]) => Pages;
};

export type PagedList<Item> = {
  items: Item[];
  /** How many there are on the service. */
  total: number;
  isLoading: boolean;
  /** Why the last read failed; null when it didn't. */
  error: unknown;
  isReadingAgain: boolean;
  readAgain: () => void;
  isReadingMore: boolean;
  readMore: () => void;
};

/**
 * A list of requests or quotes that grows page by page. Live events keep it fresh, and polling only while there are none.
 * Every read of it starts over with the first page.
 */
export function usePagedList<Pages extends PagedRecord, Item>({
  queryKey,
  read,
  idOf,
  itemsOf,
  withItems,
}: PagedSource<Pages, Item>): PagedList<Item> {
  const queryClient = useQueryClient();
  const { requestProviderPollSeconds } = useRequestConfig();
  const further = useOneAtATime();

  const query = useQuery({
    queryKey,
    queryFn: () => read(),
    staleTime: STALE_MS,
    refetchInterval: usePollWhileFocused({
      connectedMs: false,
      disconnectedMs: requestProviderPollSeconds * 1000,
    }),
  });
  useRefetchOnFocusWhenStale(query);

  async function readNextPage(): Promise<void> {
    const before = queryClient.getQueryState<Pages>(queryKey);
    const last = before?.data;
    if (!last || before.fetchStatus === 'fetching' || itemsOf(last).length >= last.total) return;
    const next = await read((last.page || 1) + 1, last.pageSize || 50).catch(() => null);
    // A failure says nothing: the next scroll to the end tries again. Once the list was read anew, an older page would
    // leave a gap in it.
    const now = queryClient.getQueryState<Pages>(queryKey);
    if (!next || now?.dataUpdatedAt !== before.dataUpdatedAt) return;
    editCached<Pages>(queryClient, queryKey, (shown) => {
      const known = new Set(itemsOf(shown).map(idOf));
      const added = itemsOf(next).filter((item) => !known.has(idOf(item)));
      const items = [...itemsOf(shown), ...added];
      // A page without anything on it is the end, whatever the total says.
      const total = itemsOf(next).length > 0 ? next.total : items.length;
      return { ...withItems(shown, items), page: next.page, total };
    });
  }

  return {
    items: query.data ? itemsOf(query.data) : [],
    total: query.data?.total ?? 0,
    isLoading: query.isPending,
    error: query.isError ? query.error : null,
    isReadingAgain: query.isRefetching,
    readAgain: () => void query.refetch({ cancelRefetch: false }),
    isReadingMore: further.isBusy,
    readMore: () => void further.run(readNextPage),
  };
}
