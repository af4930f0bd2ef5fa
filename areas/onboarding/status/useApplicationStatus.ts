import { useQuery } from '@tanstack/react-query';

import { useReadFailed } from '@/hooks/useReadFailed';
import { applicationStatusQuery } from '@/services/onboarding/application.cache';
import { useApplicationSession } from '@/services/onboarding/application-session.store';

const POLL_MS = 15_000;

/** What became of the person's application, followed until somebody has approved it. */
export function useApplicationStatus(userId: string | undefined) {
  const generation = useApplicationSession((session) => session.generation);
  const read = useQuery({
    ...applicationStatusQuery(userId, generation),
    enabled: userId !== undefined,
    refetchInterval: ({ state }) =>
      state.data?.status === 'approved' && state.status === 'success' ? false : POLL_MS,
  });
  const { data, isFetching, refetch } = read;
  const hasFailed = useReadFailed(read);
  return {
    /** Null when nothing was ever sent. */
    application: data,
    isLoading: data === undefined && !hasFailed,
    hasFailed,
    isChecking: isFetching,
    checkAgain: () => void refetch(),
  };
}
