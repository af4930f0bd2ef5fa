import type { UseQueryResult } from '@tanstack/react-query';

import { useOneAtATime } from '@/hooks/useOneAtATime';
import { isGoneError } from '@/services/http/error-message';

/** Of `useSteadyRead` or `usePages`. */
type Read<Case> = Pick<UseQueryResult<Case>, 'data' | 'error' | 'isError'> & {
  refetch: () => Promise<unknown>;
};

/** For what is read again all the time: once read it stands there, whatever fails, until the service has it no more. */
export function useKeptRead<Case>(read: Read<Case>) {
  const { data, error, isError: hasFailed, refetch } = read;
  const { isBusy, run } = useOneAtATime();
  const kept = isGoneError(error) ? undefined : data;
  const readAgain = () => run(async () => void (await refetch()));
  return {
    kept,
    isLoading: kept === undefined && (isBusy || !hasFailed),
    hasFailed,
    isRetrying: isBusy,
    readAgain,
    retry: () => void readAgain(),
  };
}
