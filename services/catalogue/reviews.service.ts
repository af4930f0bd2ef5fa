/** What customers say of Service Providers. */
import { z } from 'zod';

import { ratingNumber } from '@/services/catalogue/customer-rating';
import { apiClient } from '@/services/http/api-client.service';
import { answerList } from '@/services/http/service-answer';
import { pathSegment } from '@/utils/path-segment';
import { readRecords } from '@/utils/records';

const text = z.string().nullish().catch(undefined);
const number = z.number().nullish().catch(undefined);

const reviewSchema = z.object({
  id: z.string(),
  /** Stars, 1 to 5. */
  rating: z.number(),
  createdAt: z.string().catch(''),
  comment: text,
  /** What the Service Provider answered for everybody to read. */
  providerResponse: text,
  /** Held back until it is checked. */
  isFlagged: z.boolean().optional().catch(undefined),
});

/** Averages out of 5. */
const aggregateSchema = z.object({
  overall: ratingNumber,
  quality: number,
  punctuality: number,
  professionalism: number,
  communication: number,
  value: number,
  totalReviews: ratingNumber,
  ratingCount: ratingNumber,
  isNew: z.boolean().optional().catch(undefined),
});

export type PublishedReview = z.infer<typeof reviewSchema>;
export type ReviewAggregate = z.infer<typeof aggregateSchema>;

export interface ProviderReviewsPage {
  reviews: PublishedReview[];
  aggregate: ReviewAggregate | null;
  /** Of all pages. */
  total: number;
}

export async function getProviderReviews(
  providerId: string,
  page = 1,
  pageSize = 20,
): Promise<ProviderReviewsPage> {
  const response = await apiClient.get(`/api/v1/reviews/provider/${pathSegment(providerId)}`, {
    params: { page, pageSize },
  });
  return {
    reviews: readRecords(reviewSchema, answerList(response)),
    aggregate: aggregateSchema.nullish().parse(response.data?.aggregate) ?? null,
    total: z.object({ total: z.number() }).parse(response.data?.pagination).total,
  };
}
