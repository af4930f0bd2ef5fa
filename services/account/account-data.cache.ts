/** What the query cache holds of data exports and of the closing of the account. */
import { queryOptions, type QueryClient } from '@tanstack/react-query';

import {
  type AccountDeletionStatus,
  getAccountDeletionStatus,
  getDataExportStatus,
} from '@/services/account/account-data.service';
import { MINUTE_MS } from '@/utils/manila-clock';
import { markStale } from '@/utils/mark-stale';

export const dataExportsQuery = queryOptions({
  queryKey: ['dataExports'],
  queryFn: getDataExportStatus,
  staleTime: MINUTE_MS / 2,
});

export const accountClosingQuery = queryOptions({
  queryKey: ['accountDeletion'],
  queryFn: getAccountDeletionStatus,
  staleTime: MINUTE_MS / 2,
});

/** An export was asked for, or may have been. */
export const dataExportsChanged = (queryClient: QueryClient) =>
  markStale(queryClient, [dataExportsQuery.queryKey]);

/** The account is closing, or stays open, or one of both may be so. What is known of it shows at once. */
export async function accountClosingChanged(
  queryClient: QueryClient,
  known?: AccountDeletionStatus | null,
): Promise<void> {
  const { queryKey } = accountClosingQuery;
  if (known !== undefined) queryClient.setQueryData(queryKey, known);
  await markStale(queryClient, [queryKey]);
}
