/** What the query cache holds of a customer's saved addresses. */
import { queryOptions, type QueryClient } from '@tanstack/react-query';

import {
  getAddresses,
  hasPin,
  SAVED_ADDRESSES_QUERY_KEY,
  type SavedAddress,
} from '@/services/places/saved-addresses.service';
import { useBookingStore } from '@/services/requests/booking.store';
import { NO_ADDRESS } from '@/services/requests/request-draft';
import { editCached } from '@/utils/edit-cached';
import { MINUTE_MS } from '@/utils/manila-clock';
import { markStale } from '@/utils/mark-stale';

/** One cached list for all readers; one that can live with older addresses brings a stale time of its own. */
export const savedAddressesQuery = queryOptions({
  queryKey: SAVED_ADDRESSES_QUERY_KEY,
  queryFn: getAddresses,
  staleTime: MINUTE_MS,
});

/** One was added, changed or deleted, or may have been. */
export const savedAddressesChanged = (queryClient: QueryClient) =>
  markStale(queryClient, [SAVED_ADDRESSES_QUERY_KEY]);

/**
 * What is about to be asked for has a copy of its address: after a move people would be sent to the old door. A new default
 * address takes the place of the one before, but never of one that was chosen for this job.
 */
function updateDraft(saved: SavedAddress, known: readonly SavedAddress[]): void {
  const { draft, chooseRequestAddress } = useBookingStore.getState();
  const formerDefault = known.find(({ isDefault }) => isDefault);
  const takesOver = saved.isDefault && hasPin(saved) && formerDefault?.id === draft.savedAddressId;
  if (draft.savedAddressId === saved.id || takesOver) chooseRequestAddress(saved);
}

/** Shows in the lists before they are read again. Only one address is the default. */
export function addressSaved(queryClient: QueryClient, saved: SavedAddress): void {
  updateDraft(saved, queryClient.getQueryData<SavedAddress[]>(SAVED_ADDRESSES_QUERY_KEY) ?? []);
  editCached<SavedAddress[]>(queryClient, SAVED_ADDRESSES_QUERY_KEY, (addresses) => {
    const others = addresses.map((one) =>
      one.id === saved.id ? saved : { ...one, isDefault: one.isDefault && !saved.isDefault },
    );
    return others.includes(saved) ? others : [...others, saved];
  });
  void savedAddressesChanged(queryClient);
}

export function addressDeleted(queryClient: QueryClient, id: string): void {
  const { draft, setAddress } = useBookingStore.getState();
  if (draft.savedAddressId === id) setAddress(NO_ADDRESS);
  editCached<SavedAddress[]>(queryClient, SAVED_ADDRESSES_QUERY_KEY, (addresses) =>
    addresses.filter((one) => one.id !== id),
  );
  void savedAddressesChanged(queryClient);
}
