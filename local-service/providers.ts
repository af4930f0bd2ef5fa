import type { CategoryRecord, Catalogue } from './catalogue';
import { idOf, pick, type Pin } from './ids';
import { PROVIDERS, REVIEWERS, REVIEWS, type ProviderSeed } from './seed/people';

const DAY_MS = 24 * 60 * 60_000;

export interface ReviewRecord {
  id: string;
  bookingId: string | null;
  customerName: string;
  rating: number;
  comment: string;
  createdAt: string;
  providerResponse: string | null;
}

export interface ProviderRecord extends Pin {
  id: string;
  userId: string;
  personName: string;
  businessName: string | null;
  bio: string;
  city: string;
  province: string;
  yearsExperience: number;
  jobsCompleted: number;
  usualReply: ProviderSeed['usualReply'];
  badge: string | null;
  categories: CategoryRecord[];
  reviews: ReviewRecord[];
  /** Takes new jobs at the moment. */
  isAvailable: boolean;
}

export const displayName = (provider: ProviderRecord) =>
  provider.businessName ?? provider.personName;

/** Fewer than three reviews: "New". */
export const isNew = (provider: ProviderRecord) => provider.reviews.length < 3;

export function ratingOf({ reviews }: ProviderRecord): number {
  const total = reviews.reduce((sum, review) => sum + review.rating, 0);
  return reviews.length === 0 ? 0 : Math.round((total / reviews.length) * 10) / 10;
}

function makeReviews(seed: ProviderSeed, id: string): ReviewRecord[] {
  if (seed.rating === 0) return [];
  const count = 6 + pick(18, id, 'reviews');
  const good = REVIEWS.filter(([stars]) => stars >= 4);
  return Array.from({ length: count }, (_, index) => {
    const from = seed.rating < 4.7 ? REVIEWS : good;
    const [rating, comment, providerResponse = null] = from[
      (pick(97, id) + index) % from.length
    ] ?? [5, ''];
    return {
      id: idOf('review', id, String(index)),
      bookingId: null,
      customerName: REVIEWERS[(index * 3) % REVIEWERS.length] ?? '',
      rating,
      comment,
      providerResponse,
      createdAt: new Date(Date.now() - (index * 9 + 2) * DAY_MS).toISOString(),
    };
  });
}

export function makeProviders(catalogue: Catalogue): ProviderRecord[] {
  return PROVIDERS.map((seed) => {
    const id = idOf('provider', seed.firstName, seed.lastName);
    return {
      id,
      userId: seed.accountId ?? idOf('account', seed.firstName, seed.lastName),
      personName: `${seed.firstName} ${seed.lastName}`,
      businessName: seed.businessName,
      bio: seed.bio,
      city: seed.city,
      province: 'Cebu',
      latitude: seed.latitude,
      longitude: seed.longitude,
      yearsExperience: seed.years,
      jobsCompleted: seed.jobs,
      usualReply: seed.usualReply,
      badge: seed.badge,
      categories: catalogue.categories.filter((category) => seed.does.includes(category.slug)),
      reviews: makeReviews(seed, id),
      isAvailable: true,
    };
  });
}
