import type { QueryClient, QueryKey } from '@tanstack/react-query';

export type MarkOptions = {
  /** Lets a read under way finish, where starting it anew could go on for ever. */
  join?: boolean;
};

/**
 * Marks what is cached under these keys as old, with every longer key that begins with one of them; what is on the
 * screen is read again. A read under way may have been answered before the change: it is started anew, or repeated where
 * it is waited for, as a first read always is.
 */
export async function markStale(
  queryClient: QueryClient,
  keys: readonly QueryKey[],
  { join = false }: MarkOptions = {},
): Promise<void> {
  const awaited = keys
    .flatMap((queryKey) =>
      queryClient.getQueryCache().findAll({ queryKey, fetchStatus: 'fetching' }),
    )
    .filter(({ state }) => join || state.data === undefined);
  const mark = (queryKey: QueryKey, exact = false) =>
    queryClient.invalidateQueries({ queryKey, exact }, { cancelRefetch: !join });
  await Promise.all([
    ...keys.map((queryKey) => mark(queryKey)),
    ...awaited.map(async ({ queryKey, promise }) => {
      await promise?.catch(() => undefined);
      await mark(queryKey, true);
    }),
  ]);
}
