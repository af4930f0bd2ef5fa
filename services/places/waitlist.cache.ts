/** What the query cache holds of the places for which the signed-in person waits. */
import { queryOptions, type QueryClient } from '@tanstack/react-query';

import { listMyWaitlist, type WaitlistEntry } from '@/services/places/waitlist.service';
import { editCached } from '@/utils/edit-cached';
import { MINUTE_MS } from '@/utils/manila-clock';
import { markStale } from '@/utils/mark-stale';

export const myWaitlistQuery = queryOptions({
  queryKey: ['my-waitlist'],
  queryFn: listMyWaitlist,
  staleTime: MINUTE_MS,
  retry: false,
});

/** Somebody joined the list or took their details off it, by a contact that may be this person's. */
export const myWaitlistChanged = (queryClient: QueryClient) =>
  markStale(queryClient, [myWaitlistQuery.queryKey]);

/** One entry was removed: it leaves the screen at once. */
export function myWaitlistEntryRemoved(queryClient: QueryClient, id: string): Promise<void> {
  editCached<WaitlistEntry[]>(queryClient, myWaitlistQuery.queryKey, (entries) =>
    entries.filter((entry) => entry.id !== id),
  );
  return myWaitlistChanged(queryClient);
}
