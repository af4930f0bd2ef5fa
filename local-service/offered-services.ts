import { randomUUID } from 'node:crypto';

import type { ProviderService } from '@/services/provider/provider-self.types';

import type { BookingRecord } from './bookings';
import type { CategoryRecord, ServiceRecord } from './catalogue';
import type { ProviderRecord } from './providers';
import { CLOSED_CATEGORIES, COMING_SOON_CATEGORIES } from './seed/places';

/** What a Service Provider takes requests for: one job type, or a whole category but for the job types left out. */
export interface Offer {
  id: string;
  category: CategoryRecord;
  jobType: ServiceRecord | null;
  leftOut: ServiceRecord[];
}

export const HOME_AREA = 'Metro Cebu';

export const offerOf = (category: CategoryRecord, jobType: ServiceRecord | null = null): Offer => ({
  id: randomUUID(),
  category,
  jobType,
  leftOut: [],
});

export const categoriesOf = ({ offers }: ProviderRecord): CategoryRecord[] => [
  ...new Set(offers.map(({ category }) => category)),
];

type Job = Pick<BookingRecord, 'categoryId' | 'subcategoryId'>;

/** Whether requests for this job reach the Service Provider. One without a job type is for the whole category. */
export const offersJob = ({ offers }: ProviderRecord, job: Job): boolean =>
  offers.some(({ category, jobType, leftOut }) => {
    if (category.id !== job.categoryId) return false;
    if (!job.subcategoryId) return true;
    return jobType
      ? jobType.id === job.subcategoryId
      : !leftOut.some(({ id }) => id === job.subcategoryId);
  });

/** As the Service Provider sees it. */
export function offeredService(
  provider: ProviderRecord,
  { id, category, jobType, leftOut }: Offer,
): ProviderService {
  return {
    id,
    scope: jobType ? 'subcategory' : 'category',
    categoryId: category.id,
    categoryName: category.name,
    categorySlug: category.slug,
    subcategoryId: jobType?.id ?? null,
    subcategoryName: jobType?.name ?? null,
    pricingType: jobType?.pricingType ?? null,
    isActive: true,
    hasSpecialtyExclusions: leftOut.length > 0,
    categoryState: COMING_SOON_CATEGORIES.includes(category.slug) ? 'recruiting' : 'open',
    jobTypeActive: true,
    closedHere: CLOSED_CATEGORIES.includes(category.slug),
    homeAreaName: HOME_AREA,
    approvalState: provider.status === 'active' ? 'approved' : 'pending',
  };
}
