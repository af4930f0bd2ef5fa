import type { InfiniteData, UseInfiniteQueryResult } from '@tanstack/react-query';

import { eachOnce } from '@/utils/records';

export type PageReads = Pick<
  UseInfiniteQueryResult,
  'hasNextPage' | 'isFetching' | 'isFetchingNextPage' | 'isFetchNextPageError'
> & {
  refetch: (options: { cancelRefetch: boolean }) => Promise<unknown>;
  fetchNextPage: (options: { cancelRefetch: boolean }) => Promise<unknown>;
};

/** Asked for while the list is read again, the next page comes after that: the library would drop the wish. */
export async function readNextPage(list: PageReads): Promise<void> {
  if (list.isFetching && !list.isFetchingNextPage) await list.refetch({ cancelRefetch: false });
  await list.fetchNextPage({ cancelRefetch: false });
}

/** For the end of what is loaded. A page that failed waits until somebody asks for it. */
export function readOn(list: PageReads): void {
  if (list.hasNextPage && !list.isFetchingNextPage && !list.isFetchNextPageError)
    void readNextPage(list);
}

/** A list that the service hands out page by page, as a screen shows it. */
export function pagedList<Page, Item extends { id: string }>(
  query: UseInfiniteQueryResult<InfiniteData<Page>>,
  itemsOf: (page: Page) => readonly Item[],
) {
  return {
    /** One that moved while the pages were read stands on two of them. */
    items: eachOnce(query.data?.pages.flatMap(itemsOf) ?? []),
    isLoading: query.isPending,
    /** There is nothing to show. */
    hasFailed: query.isLoadingError,
    /** What is shown is of an earlier read. This and the next one hold until another try has ended. */
    hasRefreshFailed: query.isRefetchError,
    hasMoreFailed: query.isFetchNextPageError,
    isReadingAgain: query.isRefetching,
    readAgain: () => void query.refetch(),
    hasMore: query.hasNextPage,
    isReadingMore: query.isFetchingNextPage,
    readMore: () => void readNextPage(query),
    readOn: () => readOn(query),
  };
}
