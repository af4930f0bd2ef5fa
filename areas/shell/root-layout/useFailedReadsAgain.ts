import type { QueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';

import { useIsOnline } from '@/platform/network-state';

/** Reads again what failed without a network as soon as there is one: nobody has to press "Try again" for it. */
export function useFailedReadsAgain(queryClient: QueryClient): void {
  const isOnline = useIsOnline();
  useEffect(() => {
    if (!isOnline) return;
    const hasFailed = { type: 'active', predicate: isFailed } as const;
    void queryClient.refetchQueries(hasFailed, { cancelRefetch: false });
  }, [isOnline, queryClient]);
}

const isFailed = ({ state }: { state: { status: string } }) => state.status === 'error';
