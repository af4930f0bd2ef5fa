/** What the query cache holds of a customer's saved addresses. */
import { queryOptions, type QueryClient } from '@tanstack/react-query';

import {
  getAddresses,
  SAVED_ADDRESSES_QUERY_KEY,
  type SavedAddress,
} from '@/services/places/saved-addresses.service';
import { editCached } from '@/utils/edit-cached';
import { MINUTE_MS } from '@/utils/manila-clock';
import { markStale } from '@/utils/mark-stale';

/** One cached list for all readers; one that can live with older addresses brings a stale time of its own. */
export const savedAddressesQuery = queryOptions({
  queryKey: SAVED_ADDRESSES_QUERY_KEY,
  queryFn: getAddresses,
  staleTime: MINUTE_MS,
});

/** One was added, changed or deleted. */
const savedAddressesChanged = (queryClient: QueryClient) =>
  markStale(queryClient, [SAVED_ADDRESSES_QUERY_KEY]);

/** Shows in the lists before they are read again. Only one address is the default. */
export function addressSaved(queryClient: QueryClient, saved: SavedAddress): void {
  editCached<SavedAddress[]>(queryClient, SAVED_ADDRESSES_QUERY_KEY, (addresses) => {
    const others = addresses.map((one) =>
      one.id === saved.id ? saved : { ...one, isDefault: one.isDefault && !saved.isDefault },
    );
    return others.includes(saved) ? others : [...others, saved];
  });
  void savedAddressesChanged(queryClient);
}

export function addressDeleted(queryClient: QueryClient, id: string): void {
  editCached<SavedAddress[]>(queryClient, SAVED_ADDRESSES_QUERY_KEY, (addresses) =>
    addresses.filter((one) => one.id !== id),
  );
  void savedAddressesChanged(queryClient);
}
