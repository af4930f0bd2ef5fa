import type { UseQueryResult } from '@tanstack/react-query';

import { useOneAtATime } from '@/hooks/useOneAtATime';

type Read = Pick<UseQueryResult, 'isError' | 'isPending' | 'errorUpdateCount' | 'refetch'>;

/** For what is shown only as long as its latest reading succeeded, while it is read again all the time. */
export function useLatestRead({ isError, isPending, errorUpdateCount, refetch }: Read) {
  const { isBusy, run } = useOneAtATime();
  // The readings that go on by themselves after a failure don't take its words away.
  const hasFailed = isError || (isPending && errorUpdateCount > 0);
  return {
    isLoading: isBusy || (isPending && !hasFailed),
    hasFailed: hasFailed && !isBusy,
    retry: () => void run(async () => void (await refetch())),
  };
}
