import type { QueryClient, QueryKey } from '@tanstack/react-query';

/**
 * Marks what is cached under these keys as old, with every longer key that begins with one of them; what is on the
 * screen is read again. A read under way is left to finish when `join` is set: it will bring the news.
 */
export async function markStale(
  queryClient: QueryClient,
  keys: readonly QueryKey[],
  { join = false } = {},
): Promise<void> {
  await Promise.all(
    keys.map((queryKey) => queryClient.invalidateQueries({ queryKey }, { cancelRefetch: !join })),
  );
}
