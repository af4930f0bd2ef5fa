/** What the query cache holds of a customer's saved addresses. */
import { queryOptions, type QueryClient } from '@tanstack/react-query';

import { getAddresses, SAVED_ADDRESSES_QUERY_KEY } from '@/services/places/saved-addresses.service';
import { MINUTE_MS } from '@/utils/manila-clock';
import { markStale } from '@/utils/mark-stale';

/** One cached list for all readers; one that can live with older addresses brings a stale time of its own. */
export const savedAddressesQuery = queryOptions({
  queryKey: SAVED_ADDRESSES_QUERY_KEY,
  queryFn: getAddresses,
  staleTime: MINUTE_MS,
});

/** One was added, changed or deleted. */
export const savedAddressesChanged = (queryClient: QueryClient) =>
  markStale(queryClient, [SAVED_ADDRESSES_QUERY_KEY]);
