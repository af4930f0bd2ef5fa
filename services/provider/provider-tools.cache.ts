/** What the query cache holds of a Service Provider's tools: the shared reads, and what each change makes old. */
import { queryOptions, type QueryClient } from '@tanstack/react-query';

import { listTemplates } from '@/services/provider/provider-tools.service';
import { MINUTE_MS } from '@/utils/manila-clock';
import { markStale } from '@/utils/mark-stale';

export const quoteTemplatesQuery = queryOptions({
  queryKey: ['quote-templates'],
  queryFn: listTemplates,
  staleTime: MINUTE_MS,
});

/** A template was saved or deleted. */
export const quoteTemplatesChanged = (queryClient: QueryClient) =>
  markStale(queryClient, [quoteTemplatesQuery.queryKey]);
