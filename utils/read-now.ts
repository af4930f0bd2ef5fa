import type { FetchQueryOptions, QueryClient, QueryKey } from '@tanstack/react-query';

/** For a press that depends on what is so at this moment: a read that is under way may have been answered before. */
export async function readNow<Data, Cached, Key extends QueryKey>(
  queryClient: QueryClient,
  query: FetchQueryOptions<Cached, Error, Data, Key>,
): Promise<Data> {
  await queryClient.cancelQueries({ queryKey: query.queryKey, exact: true });
  return queryClient.fetchQuery({ ...query, staleTime: 0 });
}
