/**
 * A list that the service hands out page by page, as it lies in the query cache: one list, whatever moved between the
 * pages. Reading it again costs a few calls, however far somebody has scrolled, and scrolling on doesn't wait for it.
 */
import type { Query, QueryClient, QueryKey } from '@tanstack/react-query';

import { editCached } from '@/utils/edit-cached';
import { markHeard } from '@/utils/heard';
import { laidOver } from '@/utils/merge-pages';

export type ListPage<Item extends { id: string } = { id: string }> = {
  items: Item[];
  /** Further pages follow. */
  hasMore: boolean;
  /** How many entries the service has in all, where it says so. */
  total?: number;
};

export type ItemOf<Page extends ListPage> = Page['items'][number];

export type PagedData<Page extends ListPage> = {
  items: ItemOf<Page>[];
  /** What page 1 said beside its entries. */
  first: Page;
  /** How many places of the service's list were read, from its start on. */
  end: number;
  hasMore: boolean;
  /** What the last page that was read said of them all. */
  total: number | undefined;
  /** Places among them without an entry here: the service counts records that can't be read. */
  blanks: number;
};

type Reading = {
  client: QueryClient;
  /** How the list, and this page of it, has failed before. */
  failures: readonly unknown[];
};

type PagedSource<Page extends ListPage> = {
  queryKey: QueryKey;
  /** Counted from 1. */
  readPage: (page: number, reading: Reading) => Promise<Page>;
  pageSize: number;
  /** What is new comes on top, and nothing leaves: page 1 tells it all. */
  isJournal?: boolean;
  /** The record that an entry is about, where changes name that one. */
  aboutOf?: (item: ItemOf<Page>) => string | null | undefined;
};

/** The options of `usePages`. */
export const pagedQuery = <Page extends ListPage>({
  staleTime,
  ...source
}: PagedSource<Page> & { staleTime?: number }) => ({
  queryKey: source.queryKey,
  queryFn: ({ client }: { client: QueryClient }) => readAgain(client, source),
  staleTime,
  source,
});

export type PagedQuery<Page extends ListPage> = ReturnType<typeof pagedQuery<Page>>;

/** The page on which this place of a list stands, counted from 0. */
export const pageAt = (place: number, pageSize: number) => Math.floor(place / pageSize) + 1;

/** For a service that only counts: a page without anything is the end, as what can't be read is counted all the same. */
export const hasMoreAfter = (page: number, pageSize: number, read: number, total: number) =>
  read > 0 && (page - 1) * pageSize + read < total;

function readingOf(client: QueryClient, ...keys: readonly QueryKey[]): Reading {
  const states = keys.map((queryKey) => client.getQueryState(queryKey));
  const failures = states.flatMap((state) => [state?.error, state?.fetchFailureReason]);
  return { client, failures };
}

/** By list, what has changed since it was read. Each change has a mark of its own: another may come during a read. */
const changed = new WeakMap<Query, Map<string, symbol>>();

/**
 * Something happened to these records: the next read of the lists under these keys finds them, wherever they stand. `exact`
 * leaves out the lists with longer keys.
 */
export function entriesChanged(
  queryClient: QueryClient,
  keys: readonly QueryKey[],
  ids: readonly string[],
  { exact = false } = {},
): void {
  for (const queryKey of keys)
    for (const query of queryClient.getQueryCache().findAll({ queryKey, exact })) {
      const marks = changed.get(query) ?? new Map<string, symbol>();
      for (const id of ids) marks.set(id, Symbol(id));
      changed.set(query, marks);
    }
}

/**
 * Reads both ends of what is loaded, and the pages with entries that have changed. Where the last page doesn't begin at
 * its place, others came or went in between: they are nearly always on the page before it, else halving the way finds them.
 */
async function readAgain<Page extends ListPage>(
  queryClient: QueryClient,
  { queryKey, readPage, pageSize, isJournal = false, aboutOf }: PagedSource<Page>,
): Promise<PagedData<Page>> {
  const cached = () => queryClient.getQueryData<PagedData<Page>>(queryKey);
  const before = cached();
  const query = queryClient.getQueryCache().find({ queryKey, exact: true });
  const marks = query && changed.get(query);
  const wanted = new Map(marks);
  const isWanted = (item: ItemOf<Page>) => wanted.has(item.id) || wanted.has(aboutOf?.(item) ?? '');

  const pages = new Map<number, Page>();
  const fresh = new Map<number, ItemOf<Page>>();
  const read = async (page: number) => {
    const answer = await readPage(page, readingOf(queryClient, queryKey));
    pages.set(page, answer);
    answer.items.forEach((item, index) => fresh.set((page - 1) * pageSize + index, item));
    return answer;
  };
  const hasGrown = () => (cached()?.end ?? 0) > (before?.end ?? 0);
  /** Beyond the last page nothing is known, unless more was read meanwhile. */
  const length = () => {
    const page = pages.get(last);
    return page && !hasGrown() ? (last - 1) * pageSize + page.items.length : Infinity;
  };
  const listed = (isLeft: (item: ItemOf<Page>) => boolean = () => true) => {
    const known = cached()?.items.filter(isLeft) ?? [];
    return laidOver(known, fresh, isJournal && pages.size < last ? undefined : length());
  };

  const first = await read(1);
  let last = first.hasMore ? Math.max(1, Math.ceil((before?.end ?? 0) / pageSize)) : 1;
  const isKnown = ({ id }: ItemOf<Page>) => before?.items.some((item) => item.id === id);
  for (let page = 1; page < last && !pages.get(page)?.items.some(isKnown); page += 1)
    await read(page + 1);
  const due = listed().flatMap((item, place) => (isWanted(item) ? pageAt(place, pageSize) : []));
  if (!isJournal) due.push(last);
  for (const page of new Set(due)) if (page <= last && !pages.has(page)) await read(page);

  // The list has become shorter, or so long that its end isn't on this page any more.
  while (pages.get(last)?.items.length === 0 && last > 1) {
    last -= 1;
    if (!pages.has(last)) await read(last);
  }
  if (before && !before.hasMore && pages.get(last)?.hasMore) await read((last += 1));

  /** What was looked for and isn't where it stood is gone, or has moved, which the places of the others tell. */
  const found = () => {
    const ids = new Set([...fresh.values()].map(({ id }) => id));
    return listed((item) => isJournal || ids.has(item.id) || !isWanted(item));
  };
  const blanksBefore = (page: number) => {
    const start = pages.get(page)?.items[0];
    return start && (page - 1) * pageSize - found().findIndex(({ id }) => id === start.id);
  };
  const fits = () => blanksBefore(last) === (before?.blanks ?? 0);
  const gap = () => gapBetween([...pages.keys()].map((page) => [page, blanksBefore(page)]));
  for (let apart = gap(); !isJournal && apart && !fits(); apart = gap())
    await read(pages.has(last - 1) ? (apart[0] + apart[1]) >> 1 : last - 1);

  for (const [id, mark] of wanted) if (marks?.get(id) === mark) marks.delete(id);
  const now = cached();
  return {
    items: found(),
    first,
    total: first.total,
    ...(now && hasGrown()
      ? { end: now.end, hasMore: now.hasMore }
      : { end: last * pageSize, hasMore: pages.get(last)?.hasMore ?? now?.hasMore ?? false }),
    blanks: pages.size === last ? blanksOf([...pages.values()], pageSize) : (now?.blanks ?? 0),
  };
}

/** Of pages with the blanks before them: two that have others between them, where an entry came or went. */
function gapBetween(
  read: readonly (readonly [page: number, blanks: number | undefined])[],
): [number, number] | null {
  const filled = read
    .filter(([, blanks]) => blanks !== undefined)
    .sort(([one], [other]) => one - other);
  for (const [index, [page, blanks]] of filled.entries()) {
    const [next, blanksThere] = filled[index + 1] ?? [page, blanks];
    if (next - page > 1 && blanksThere !== blanks) return [page, next];
  }
  return null;
}

const blanksOf = (pages: readonly ListPage[], pageSize: number): number =>
  pages.reduce((sum, { items, hasMore }) => sum + (hasMore ? pageSize - items.length : 0), 0);

/**
 * Adds the next page. Where entries have left the list, the first of that page stand on the one before it by now, which
 * is read once more.
 */
export async function readNextPage<Page extends ListPage>(
  queryClient: QueryClient,
  { queryKey, readPage, pageSize }: PagedSource<Page>,
): Promise<void> {
  const isFailed = () => queryClient.getQueryState(queryKey)?.status === 'error';
  // Nothing follows what may be old.
  if (isFailed())
    await queryClient.refetchQueries({ queryKey, exact: true }, { throwOnError: true });
  const cached = () => queryClient.getQueryData<PagedData<Page>>(queryKey);
  const next = Math.ceil((cached()?.end ?? 0) / pageSize) + 1;
  for (;;) {
    const { end, hasMore } = cached() ?? { end: 0, hasMore: false };
    const page = pageAt(end, pageSize);
    if (!hasMore || page > next || isFailed()) return;
    const since = queryClient.getQueryState(queryKey)?.dataUpdatedAt;
    const pageKey = ['next page', page, ...queryKey];
    const answer = await queryClient.fetchQuery({
      queryKey: pageKey,
      queryFn: () => readPage(page, readingOf(queryClient, queryKey, pageKey)),
      staleTime: 0,
      gcTime: 0,
    });
    const state = queryClient.getQueryState<PagedData<Page>>(queryKey);
    const isReadAnew = state?.fetchStatus === 'fetching' || state?.dataUpdatedAt !== since;
    const isOtherList = state?.data?.total !== answer.total;
    editCached<PagedData<Page>>(queryClient, queryKey, (list) =>
      withPage(list, answer, (page - 1) * pageSize, pageSize),
    );
    if (!isReadAnew && !isOtherList) continue;
    // The page may be older than what the list is read for, or entries have moved past its border since the one before it.
    const lastTwo = cached()?.items.slice(-2 * pageSize) ?? [];
    const ids = lastTwo.map(({ id }) => id);
    entriesChanged(queryClient, [queryKey], ids, { exact: true });
    markHeard(queryClient, [queryKey]);
  }
}

function withPage<Page extends ListPage>(
  list: PagedData<Page>,
  { items, hasMore, total }: Page,
  start: number,
  pageSize: number,
): PagedData<Page> {
  const fresh = new Map(items.map((item, index) => [start + index, item]));
  const isNext = list.end >= start;
  const isNew = list.end <= start;
  return {
    ...list,
    total,
    items: laidOver(list.items, fresh),
    end: isNext ? Math.max(list.end, start + pageSize) : list.end,
    // A page without anything is the end, whatever the service counts.
    hasMore: !isNext || (hasMore && items.length > 0),
    blanks: list.blanks + (isNew ? blanksOf([{ items, hasMore }], pageSize) : 0),
  };
}

/**
 * Takes an entry out that is known to be gone, and says what page 1 would say by now. The first entry of the next page
 * has moved up to the last one that was read.
 */
export function entryGone<Page extends ListPage>(
  queryClient: QueryClient,
  queryKey: QueryKey,
  id: string,
  tellFirst: (first: Page) => Page,
): void {
  editCached<PagedData<Page>>(queryClient, queryKey, (list) => {
    const items = list.items.filter((item) => item.id !== id);
    if (items.length === list.items.length) return list;
    return { ...list, items, first: tellFirst(list.first), end: list.end - 1 };
  });
}

/** Changes entries of what is cached, without a read. */
export const editEntries = <Page extends ListPage>(
  queryClient: QueryClient,
  queryKey: QueryKey,
  change: (items: ItemOf<Page>[]) => ItemOf<Page>[],
): void =>
  editCached<PagedData<Page>>(queryClient, queryKey, (list) => {
    const items = change(list.items);
    return items === list.items ? list : { ...list, items };
  });
