/**
 * A list that the service hands out page by page, as it lies in the query cache: one list, whatever moved between the
 * pages. Reading it again costs a few calls, however far somebody has scrolled, and scrolling on doesn't wait for it.
 *
 * Each entry has its place in the service's list: with 15 on a page, those on page 3 have the places 30 to 44. Whoever
 * hears of a change names the entry (`entriesChanged`). The next read looks at both ends of what is loaded, and at the
 * pages where the named ones stand. If the last page doesn't begin at its place then, something came or went that nobody
 * has named, and is searched for. `merge-pages` puts together what was read and what was known.
 */
import { CancelledError, type Query, type QueryClient, type QueryKey } from '@tanstack/react-query';

import { editCached } from '@/utils/edit-cached';
import { markHeard } from '@/utils/heard';
import { blanksOf, laidOver, pageToSearch, placed } from '@/utils/merge-pages';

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

/** One read of a list, with all its tries. */
type ListRead<Page extends ListPage> = {
  /** The list as it was when the read began, and what had changed in it since the one before. */
  before: PagedData<Page> | undefined;
  wanted: ReadonlyMap<string, symbol>;
  /** By number. A further try goes on from here: on a weak line a long list would never be read to its end. */
  pages: Map<number, Page>;
};

/** By the promise of their query, which holds for all tries. */
const reads = new WeakMap<Promise<unknown>, ListRead<ListPage>>();

function readUnderWay<Page extends ListPage>(query: Query): ListRead<Page> {
  const promise = query.promise!;
  const begun = reads.get(promise) as ListRead<Page> | undefined;
  // The top of the list is read anew: the app may have lain in the background since the last try.
  begun?.pages.delete(1);
  if (begun) return begun;
  const marks = changed.get(query);
  const wanted = new Map(marks);
  const before = query.state.data as PagedData<Page> | undefined;
  const read = { before, wanted, pages: new Map<number, Page>() };
  reads.set(promise, read);
  const found = () => {
    for (const [id, mark] of wanted) if (marks?.get(id) === mark) marks.delete(id);
  };
  // One that fails, or gives way to another, leaves all to the next.
  promise.then(found, () => undefined);
  return read;
}

/** Reads the pages that may have changed, and lays them over what is known of the others. */
async function readAgain<Page extends ListPage>(
  queryClient: QueryClient,
  { queryKey, readPage, pageSize, isJournal = false, aboutOf }: PagedSource<Page>,
): Promise<PagedData<Page>> {
  const query = queryClient.getQueryCache().find({ queryKey, exact: true })!;
  const { promise } = query;
  const { before, wanted, pages } = readUnderWay<Page>(query);
  const cached = () => queryClient.getQueryData<PagedData<Page>>(queryKey);
  const read = async (page: number): Promise<Page> => {
    // Another read has taken the place of this one, or the account has gone: no more calls for nobody.
    if (query.promise !== promise) throw new CancelledError();
    const answer = pages.get(page) ?? (await readPage(page, readingOf(queryClient, queryKey)));
    pages.set(page, answer);
    return answer;
  };

  const isKnown = ({ id }: ItemOf<Page>) => before?.items.some((item) => item.id === id);
  const isWanted = (item: ItemOf<Page>) => wanted.has(item.id) || wanted.has(aboutOf?.(item) ?? '');
  /** Somebody has scrolled on meanwhile. */
  const hasGrown = () => (cached()?.end ?? 0) > (before?.end ?? 0);

  /** The list by now. */
  const merged = (isLeft: (item: ItemOf<Page>) => boolean = () => true): ItemOf<Page>[] => {
    const known = cached()?.items.filter(isLeft) ?? [];
    const fresh = placed(pages, pageSize);
    if (isJournal && pages.size < last) return laidOver(known, fresh);
    const end = pages.get(last);
    // Beyond the last page nothing is known, unless more was read meanwhile.
    const length = end && !hasGrown() ? (last - 1) * pageSize + end.items.length : Infinity;
    return laidOver(known, fresh, length);
  };
  /** What was looked for and isn't where it stood is gone, or has moved, which the places of the others tell. */
  const withoutGone = (): ItemOf<Page>[] => {
    if (isJournal) return merged();
    const ids = new Set([...pages.values()].flatMap((page) => page.items.map(({ id }) => id)));
    return merged((item) => ids.has(item.id) || !isWanted(item));
  };

  const first = await read(1);
  /** The last page that belongs to what is shown. */
  let last = first.hasMore ? Math.max(1, Math.ceil((before?.end ?? 0) / pageSize)) : 1;
  // So much may have come that a whole page is new.
  for (let page = 1; page <= last && !(await read(page)).items.some(isKnown);) page += 1;

  // The pages with what was named, and the end.
  const due = merged().flatMap((item, place) => (isWanted(item) ? pageAt(place, pageSize) : []));
  if (!isJournal) due.push(last);
  for (const page of new Set(due)) if (page <= last) await read(page);

  // The list has become shorter, or so long that its end isn't on this page any more.
  while (last > 1 && pages.get(last)?.items.length === 0) await read((last -= 1));
  if (before && !before.hasMore && pages.get(last)?.hasMore) await read((last += 1));

  // What nobody has named.
  const search = () =>
    isJournal ? null : pageToSearch(withoutGone(), pages, pageSize, before?.blanks ?? 0);
  for (let page = search(); page && !pages.has(page); page = search()) await read(page);

  const now = cached();
  return {
    items: withoutGone(),
    first,
    total: first.total,
    ...(now && hasGrown()
      ? { end: now.end, hasMore: now.hasMore }
      : { end: last * pageSize, hasMore: pages.get(last)?.hasMore ?? now?.hasMore ?? false }),
    blanks: pages.size === last ? blanksOf([...pages.values()], pageSize) : (now?.blanks ?? 0),
  };
}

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
    await queryClient.refetchQueries(
      { queryKey, exact: true },
      { throwOnError: true, cancelRefetch: false },
    );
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
      withPage(list, page, answer, pageSize),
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
  number: number,
  page: Page,
  pageSize: number,
): PagedData<Page> {
  const start = (number - 1) * pageSize;
  // The list has become shorter: others come before this page now.
  if (list.end < start) return list;
  const isNew = list.end === start;
  return {
    ...list,
    total: page.total,
    items: laidOver(list.items, placed(new Map([[number, page]]), pageSize)),
    end: Math.max(list.end, start + pageSize),
    // A page without anything is the end, whatever the service counts.
    hasMore: page.hasMore && page.items.length > 0,
    blanks: list.blanks + (isNew ? blanksOf([page], pageSize) : 0),
  };
}

/**
 * Takes an entry out that is known to be gone. The first entry of the next page has moved up to the last one that was
 * read.
 */
export const entryGone = (queryClient: QueryClient, queryKey: QueryKey, id: string): void =>
  editCached<PagedData<ListPage>>(queryClient, queryKey, (list) => {
    const items = list.items.filter((item) => item.id !== id);
    if (items.length === list.items.length) return list;
    return { ...list, items, end: list.end - 1, total: list.total && list.total - 1 };
  });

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
