import type { QueryClient, QueryKey } from '@tanstack/react-query';

/**
 * Changes what is cached under exactly this key, and leaves it as old as it was: an edit is no read. Nothing happens while
 * there is nothing, or after a failed read, which an edit would hide.
 */
export function editCached<Data>(
  queryClient: QueryClient,
  queryKey: QueryKey,
  change: (data: Data) => Data,
): void {
  const state = queryClient.getQueryState<Data>(queryKey);
  if (state?.status !== 'success' || state.data === undefined) return;
  const data = change(state.data);
  if (data === state.data) return;
  const updatedAt = state.isInvalidated ? 1 : state.dataUpdatedAt;
  queryClient.setQueryData(queryKey, data, { updatedAt });
}
