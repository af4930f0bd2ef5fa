import { usePages } from '@/hooks/usePages';
import { useRequestPolling } from '@/hooks/usePollWhileFocused';
import { useRefetchOnFocusWhenStale } from '@/hooks/useRefetchOnFocusWhenStale';
import type { CountedPage } from '@/services/provider/provider-work.cache';
import type { PagedQuery } from '@/utils/paged-query';

/** A list of requests or quotes. Live events keep it fresh, and polling only while there are none. */
export function useLeads<Item extends { id: string }>(options: PagedQuery<CountedPage<Item>>) {
  const list = usePages({ ...options, refetchInterval: useRequestPolling() });
  useRefetchOnFocusWhenStale(list.query);
  return {
    ...list,
    /** How many there are on the service. */
    total: list.first?.total ?? 0,
  };
}
