import { useQuery } from '@tanstack/react-query';

import { useSteadyRead } from '@/hooks/useSteadyRead';
import { applicationStatusQuery } from '@/services/onboarding/application.cache';
import { useApplicationSession } from '@/services/onboarding/application-session.store';

const POLL_MS = 15_000;

/** What became of the person's application, followed until somebody has approved it. */
export function useApplicationStatus(userId: string | undefined) {
  const generation = useApplicationSession((session) => session.generation);
  const { data, isError, isFetching, refetch } = useSteadyRead(
    useQuery({
      ...applicationStatusQuery(userId, generation),
      enabled: userId !== undefined,
      refetchInterval: ({ state }) =>
        state.data?.status === 'approved' && state.status === 'success' ? false : POLL_MS,
    }),
  );
  return {
    /** Null when nothing was ever sent. */
    application: data,
    isLoading: data === undefined && !isError,
    hasFailed: isError,
    isChecking: isFetching,
    checkAgain: () => void refetch(),
  };
}
