import type { UseQueryResult } from '@tanstack/react-query';

type Read = Pick<UseQueryResult, 'isPending' | 'isError' | 'isFetching' | 'isFetchedAfterMount'>;

/**
 * Whether the service has yet to say how things stand, before anybody is turned away: the copy in the cache may be older than
 * what led to the screen, and after a failure it is being asked again.
 */
export const isAnswerDue = ({ isPending, isError, isFetching, isFetchedAfterMount }: Read) =>
  isPending || (isFetching && (isError || !isFetchedAfterMount));
