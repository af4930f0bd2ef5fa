import type { InfiniteData, UseInfiniteQueryResult } from '@tanstack/react-query';

import type { WalletListPage } from '@/services/payments/wallet.service';
import { eachOnce } from '@/utils/records';

/** A list that comes in pages, as a screen shows it. */
export function pagedList<Item extends { id: string }>(
  query: UseInfiniteQueryResult<InfiniteData<WalletListPage<Item>>>,
) {
  const { data, isFetching } = query;
  return {
    /** An entry that moved while the pages were read stands on two of them. */
    items: eachOnce(data?.pages.flatMap(({ items }) => items) ?? []),
    isLoading: query.isPending,
    hasFailed: query.isError && data === undefined,
    hasRefreshFailed: query.isRefetchError && !isFetching,
    readAgain: () => void query.refetch({ cancelRefetch: false }),
    /** For the way to the next one. */
    pages: query,
  };
}

export type PagedList<Item extends { id: string }> = ReturnType<typeof pagedList<Item>>;
