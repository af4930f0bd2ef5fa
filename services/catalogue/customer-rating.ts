/** How customers read a Service Provider's rating. */
import { z } from 'zod';

import { counted } from '@/utils/duration-format';
import { ratingText } from '@/utils/rating';

/** With fewer ratings than this an average says too little. */
const NEW_PROVIDER_REVIEW_THRESHOLD = 3;
const NEW_PROVIDER_LABEL = 'New on Dalvenora';

/** An average is above 0 and at most 5. */
export type CustomerRatingState =
  { kind: 'new' } | { kind: 'rated'; average: number; count: number };

/** For the readers of the service's answers: an average or a count may come as a text. */
export const ratingNumber = z.union([z.number(), z.string()]).nullish().catch(undefined);

type RatingFacts = { average?: unknown; count?: unknown; isNew?: boolean | null };

export function numberFrom(value: unknown): number {
  if (typeof value === 'string') return value.trim() ? Number(value) : NaN;
  return typeof value === 'number' ? value : NaN;
}

export function customerRating({ average, count, isNew }: RatingFacts): CustomerRatingState {
  const stars = numberFrom(average);
  if (isNew === true || !Number.isFinite(stars) || stars <= 0) return { kind: 'new' };
  const given = numberFrom(count);
  const ratings = Number.isFinite(given) && given > 0 ? Math.floor(given) : 0;
  // The service's own verdict wins over the threshold.
  if (isNew !== false && ratings < NEW_PROVIDER_REVIEW_THRESHOLD) return { kind: 'new' };
  return { kind: 'rated', average: Math.min(stars, 5), count: ratings };
}

/** "4.8 (12)" */
function customerRatingText(rating: CustomerRatingState): string {
  if (rating.kind === 'new') return NEW_PROVIDER_LABEL;
  const average = ratingText(rating.average);
  return rating.count > 0 ? `${average} (${rating.count})` : average;
}

/** "★ 4.8 (12)" */
export const customerStarRatingText = (rating: CustomerRatingState): string =>
  rating.kind === 'new' ? NEW_PROVIDER_LABEL : `★ ${customerRatingText(rating)}`;

/** "★ 4.8 · 12 reviews" */
export function customerProfileRatingLine(rating: CustomerRatingState): string {
  if (rating.kind === 'new') return NEW_PROVIDER_LABEL;
  const average = `★ ${ratingText(rating.average)}`;
  return rating.count > 0 ? `${average} · ${counted(rating.count, 'review')}` : average;
}

/** What a screen reader says. */
export function customerRatingLabel(rating: CustomerRatingState): string {
  if (rating.kind === 'new') return NEW_PROVIDER_LABEL;
  const average = `Rated ${ratingText(rating.average)} out of 5`;
  return rating.count > 0 ? `${average} from ${counted(rating.count, 'review')}` : average;
}

/** "★ 4.9" for 4.99 too: an average never reads better than it is. */
export function serviceAverageRatingText(average: number): string {
  // toFixed first: in binary, ten times 4.6 can come out a hair below 46.
  return `★ ${(Math.floor(Number((average * 10).toFixed(6))) / 10).toFixed(1)}`;
}
