/** What Home works out of the Service Provider's own record. */
import { photoSlot, serviceSlotIdFor, slotTakenForItsFile } from '@/areas/catalogue/photo-slots';
import type { ProviderSelf } from '@/services/provider/provider-self.types';
import { DASHBOARD_REQUEST_ROWS } from '@/services/provider/provider-work.cache';
import type { ProviderJobRequest } from '@/services/requests/job-request.types';
import { instantOf } from '@/utils/manila-clock';

/** From here on the average says something. */
const REVIEWS_FOR_A_RATING = 3;

/** While the application is looked at, customers' requests stay locked. */
export const isInReview = ({ status }: ProviderSelf): boolean =>
  status === 'pending' || status === 'returned';

type DashboardRating = { isNew: boolean; value: number | null; count: number };

export function dashboardRating({
  ratings,
  rating,
  isNew,
}: Pick<ProviderSelf, 'ratings' | 'rating' | 'isNew'>): DashboardRating {
  const count = ratings?.totalReviews ?? 0;
  const value = [ratings?.overall, rating].find((one) => (one ?? 0) > 0) ?? null;
  const countsAsNew = isNew ?? ratings?.isNew ?? count < REVIEWS_FOR_A_RATING;
  return countsAsNew || value === null
    ? { isNew: true, value: null, count }
    : { isNew: false, value, count };
}

/** Cut to one decimal, never rounded up. */
export const shownRating = (value: number): string =>
  (Math.floor(value * 10 + 1e-9) / 10).toFixed(1);

/** The latest first; a request without a readable time comes last. */
export const newestFirst = (requests: readonly ProviderJobRequest[]): ProviderJobRequest[] =>
  [...requests]
    .sort((a, b) => (instantOf(b.createdAt) ?? 0) - (instantOf(a.createdAt) ?? 0))
    .slice(0, DASHBOARD_REQUEST_ROWS);

/** The photo slot of a request's category, where the catalogue's picture is known to show just that. */
export function requestCategoryPhoto(
  categoryId: string | null | undefined,
  services: ProviderSelf['services'],
): string | null {
  const slugs = (services ?? [])
    .filter(
      (service) =>
        service.categoryId === categoryId &&
        service.isActive &&
        (!service.categoryState || service.categoryState === 'open'),
    )
    .map(({ categorySlug }) => categorySlug);
  const [slug] = slugs;
  if (!slug || slugs.some((other) => other !== slug)) return null;
  const slot = photoSlot(serviceSlotIdFor(slug));
  const showsIt =
    slot.status === 'real' && slot.filipinoFit === 'fits' && slotTakenForItsFile(slot);
  return showsIt ? slot.id : null;
}
