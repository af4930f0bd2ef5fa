import type { UseQueryResult } from '@tanstack/react-query';

import { useOneAtATime } from '@/hooks/useOneAtATime';
import { isGoneError } from '@/services/http/error-message';

type Read<Case> = Pick<
  UseQueryResult<Case>,
  'data' | 'error' | 'isError' | 'isPending' | 'errorUpdateCount' | 'refetch'
>;

/** For a case that is read again all the time: once read it stands there, whatever fails, until the service has it no more. */
export function useKeptRead<Case>(read: Read<Case>) {
  const { data, error, isError, isPending, errorUpdateCount, refetch } = read;
  const { isBusy, run } = useOneAtATime();
  const kept = isGoneError(error) ? undefined : data;
  // The readings that go on by themselves after a failure don't take its words away.
  const hasFailed = isError || (isPending && errorUpdateCount > 0);
  return {
    kept,
    isLoading: kept === undefined && (isBusy || !hasFailed),
    hasFailed,
    isRetrying: isBusy,
    retry: () => void run(async () => void (await refetch())),
  };
}
