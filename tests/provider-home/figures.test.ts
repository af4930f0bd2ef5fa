import {
  dashboardRating,
  newestFirst,
  requestCategoryPhoto,
  shownRating,
} from '@/areas/provider-home/dashboard-figures';
import type { ProviderSelf, ProviderService } from '@/services/provider/provider-self.types';

type Rated = Pick<ProviderSelf, 'ratings' | 'rating' | 'isNew'>;

test.each<[Rated, string]>([
  [{ ratings: { overall: 4.96, totalReviews: 12 } }, '4.9 of 12'],
  [{ ratings: { overall: 4.3, totalReviews: 12 } }, '4.3 of 12'],
  [{ ratings: { overall: 5, totalReviews: 2 } }, 'new of 2'],
  [{ isNew: false, ratings: { overall: 5, totalReviews: 1 } }, '5.0 of 1'],
  [{ ratings: { overall: 5, totalReviews: 1, isNew: false } }, '5.0 of 1'],
  [{ isNew: true, ratings: { overall: 4, totalReviews: 9, isNew: false } }, 'new of 9'],
  [{ rating: 4.5, ratings: { overall: 0, totalReviews: 3 } }, '4.5 of 3'],
  [{ isNew: false }, 'new of 0'],
])('the rating of %j', (self, words) => {
  const { isNew, value, count } = dashboardRating(self);
  expect(value === null).toBe(isNew);
  expect(`${value === null ? 'new' : shownRating(value)} of ${count}`).toBe(words);
});

test('the newest requests come first, one without a readable time last', () => {
  const at = (id: string, createdAt: string | null) => ({ id, createdAt });
  const sorted = newestFirst([
    at('odd', 'yesterday-ish'),
    at('ten', '2026-03-01T10:00:00Z'),
    at('same', '2026-03-01T10:00:00Z'),
    at('later', '2026-03-01T10:05:00Z'),
  ]);
  expect(sorted.map(({ id }) => id)).toEqual(['later', 'ten', 'same']);
});

test('a request has the picture of its category only where that is beyond doubt', () => {
  const service = (changes: Partial<ProviderService>): ProviderService => ({
    id: 's',
    categoryId: 'c1',
    categorySlug: 'aircon',
    isActive: true,
    ...changes,
  });
  const photo = (...services: Partial<ProviderService>[]) =>
    requestCategoryPhoto('c1', services.map(service));
  expect(photo({}, { categoryState: 'open' }, { categoryId: 'c2', categorySlug: 'roofing' })).toBe(
    'service.aircon',
  );
  expect(photo({}, { categorySlug: 'roofing' })).toBeNull();
  expect(photo({ isActive: false })).toBeNull();
  expect(photo({ categoryState: 'closed' })).toBeNull();
  expect(photo({ categorySlug: null })).toBeNull();
  // Its picture was not reviewed, and this one has none of its own.
  expect(photo({ categorySlug: 'plumbing' })).toBeNull();
  expect(photo({ categorySlug: 'something-new' })).toBeNull();
  expect(requestCategoryPhoto(null, undefined)).toBeNull();
});
