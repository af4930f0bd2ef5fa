import type { UseQueryResult } from '@tanstack/react-query';
import { useState } from 'react';

type Read = Pick<UseQueryResult, 'isError' | 'isPending' | 'errorUpdateCount'>;

/**
 * Whether a read has failed: so it stays while it is tried again, until it succeeds. Failures of an earlier visit to the
 * screen are over.
 */
export function useReadFailed({ isError, isPending, errorUpdateCount }: Read): boolean {
  const [failuresBefore] = useState(isError ? errorUpdateCount - 1 : errorUpdateCount);
  return isError || (isPending && errorUpdateCount > failuresBefore);
}
