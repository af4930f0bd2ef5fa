import { useQuery, useQueryClient, type QueryClient } from '@tanstack/react-query';

import { BADGE_FALLBACK_MS } from '@/areas/requests/useCustomerRequestSummary';
import { useAppActive } from '@/hooks/usePollWhileFocused';
import { useSteadyRead } from '@/hooks/useSteadyRead';
import { useSocketEvent } from '@/hooks/useSocketEvent';
import {
  PROVIDER_REQUEST_SUMMARY_KEY,
  requestSummaryChanged,
  requestSummaryHeardOf,
} from '@/services/provider/provider-work.cache';
import { REALTIME_EVENTS } from '@/services/realtime/realtime-events';
import { getProviderRequestSummary } from '@/services/requests/job-request.service';
import type { ProviderRequestSummary } from '@/services/requests/job-request.types';
import { useAuthStore } from '@/services/session/auth.store';

const STALE_MS = 30_000;

/** Stands in until the first answer: nothing says that alerts are off before the service has said so. */
const EMPTY_PROVIDER_REQUEST_SUMMARY: ProviderRequestSummary = {
  openCount: 0,
  unseenCount: 0,
  quotesWaitingCount: 0,
  isAvailable: true,
};

/** Reads the summary again; a read under way is left to finish. */
export function refreshProviderRequestSummary(queryClient: QueryClient): void {
  void requestSummaryChanged(queryClient);
}

/**
 * The Service Provider's counts of requests and quotes, one copy for all readers.
 * A `live` reader keeps it fresh; the others show what is there.
 */
export function useProviderRequestSummary({ live = false } = {}): {
  summary: ProviderRequestSummary;
  loaded: boolean;
  /** There is none, and the last try has failed. */
  hasFailed: boolean;
} {
  const queryClient = useQueryClient();
  const isProvider = useAuthStore((state) => state.user?.role === 'provider');
  const appActive = useAppActive();
  const listens = isProvider && live;
  const refresh = () => requestSummaryHeardOf(queryClient);

  useSocketEvent(listens ? REALTIME_EVENTS.NEW_JOB_REQUEST : null, refresh);
  useSocketEvent(listens ? REALTIME_EVENTS.JOB_REQUEST_CLOSED : null, refresh);
  useSocketEvent(listens ? REALTIME_EVENTS.QUOTE_DECLINED : null, refresh);
  useSocketEvent(listens ? REALTIME_EVENTS.QUOTE_ACCEPTED : null, refresh);
  useSocketEvent(listens ? REALTIME_EVENTS.QUOTE_NOT_SELECTED : null, refresh);

  const { data, isLoadingError } = useSteadyRead(
    useQuery({
      queryKey: PROVIDER_REQUEST_SUMMARY_KEY,
      queryFn: getProviderRequestSummary,
      enabled: isProvider,
      staleTime: STALE_MS,
      refetchInterval: listens && appActive ? BADGE_FALLBACK_MS : false,
    }),
  );
  const summary = isProvider ? data : undefined;
  return {
    summary: summary ?? EMPTY_PROVIDER_REQUEST_SUMMARY,
    loaded: summary !== undefined,
    hasFailed: isLoadingError,
  };
}
