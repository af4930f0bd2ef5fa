/** How a Service Provider reads their own rating. */
import type { OwnReviewSummary } from '@/services/provider/provider-self.types';
import { counted } from '@/utils/duration-format';
import { ratingText } from '@/utils/rating';

/** "4.9", or null while there are too few reviews for an average. */
export const averageOf = ({ isNew, overall }: OwnReviewSummary): string | null =>
  isNew === true || overall == null ? null : ratingText(overall);

/** "12 reviews" */
export const reviewCount = ({ totalReviews }: OwnReviewSummary): string =>
  counted(totalReviews ?? 0, 'review');
