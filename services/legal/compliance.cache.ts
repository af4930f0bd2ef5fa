/** What the query cache holds of data requests and of policies that wait for a yes. */
import { queryOptions, type QueryClient } from '@tanstack/react-query';

import { listMyDsrs, listPendingMaterialConsents } from '@/services/legal/compliance.service';
import { MINUTE_MS } from '@/utils/manila-clock';
import { markStale } from '@/utils/mark-stale';

export const dataRequestsQuery = queryOptions({
  queryKey: ['my-dsr-requests'],
  queryFn: () => listMyDsrs(),
  staleTime: MINUTE_MS,
});

export const pendingConsentsQuery = queryOptions({
  queryKey: ['my-pending-consents'],
  queryFn: listPendingMaterialConsents,
  staleTime: MINUTE_MS,
});

/** A request was filed, or may have been. */
export const dataRequestsChanged = (queryClient: QueryClient) =>
  markStale(queryClient, [dataRequestsQuery.queryKey]);

/** A policy was agreed to, or may have been. */
export const pendingConsentsChanged = (queryClient: QueryClient) =>
  markStale(queryClient, [pendingConsentsQuery.queryKey]);
