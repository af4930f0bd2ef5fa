/** What the query cache holds of a Service Provider's tools: the shared reads, and what each change makes old. */
import { infiniteQueryOptions, queryOptions, type QueryClient } from '@tanstack/react-query';

import { getMyReviews } from '@/services/provider/provider-self.service';
import { getCategoryInsights, listTemplates } from '@/services/provider/provider-tools.service';
import { MINUTE_MS } from '@/utils/manila-clock';
import { markStale } from '@/utils/mark-stale';

export const quoteTemplatesQuery = queryOptions({
  queryKey: ['quote-templates'],
  queryFn: listTemplates,
  staleTime: MINUTE_MS,
});

export const categoryInsightsQuery = queryOptions({
  queryKey: ['provider-insights'],
  queryFn: getCategoryInsights,
  staleTime: 5 * MINUTE_MS,
});

const OWN_REVIEWS_KEY = ['providerOwnReviews'] as const;

/** What customers wrote, page by page. */
export const ownReviewsQuery = infiniteQueryOptions({
  queryKey: OWN_REVIEWS_KEY,
  queryFn: ({ pageParam }) => getMyReviews(pageParam),
  initialPageParam: 1,
  getNextPageParam: ({ page, totalPages }) => (page < totalPages ? page + 1 : undefined),
  staleTime: MINUTE_MS / 2,
});

/** How many reviews there are, and their average. */
export const ownRatingQuery = queryOptions({
  queryKey: [...OWN_REVIEWS_KEY, 'summary'],
  queryFn: async () => (await getMyReviews(1, 1)).summary ?? null,
  staleTime: MINUTE_MS,
});

/** A reply went out, or may have. */
export const ownReviewsChanged = (queryClient: QueryClient) =>
  markStale(queryClient, [OWN_REVIEWS_KEY]);

/** A template was saved or deleted. */
export const quoteTemplatesChanged = (queryClient: QueryClient) =>
  markStale(queryClient, [quoteTemplatesQuery.queryKey]);
