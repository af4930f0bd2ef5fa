/** What a Service Provider reads first about a customer's request: the job, its budget and its place. */
import { distanceAwayWords } from '@/areas/catalogue/distance-words';
import { formatJobRequestBudget } from '@/areas/leads/job-request-budget';
import type { ProviderJobRequest } from '@/services/requests/job-request.types';

type Named = Pick<ProviderJobRequest, 'serviceName' | 'categoryName'>;
type Budgeted = Pick<ProviderJobRequest, 'budgetMin' | 'budgetMax' | 'budgetUnknown'>;
type Placed = Pick<ProviderJobRequest, 'barangay' | 'city'>;

export const requestTitle = (
  { serviceName, categoryName }: Named,
  unnamed = 'Service request',
): string => serviceName || categoryName || unnamed;

export const hasBudget = ({ budgetMin, budgetMax, budgetUnknown }: Budgeted): boolean =>
  !budgetUnknown && (budgetMin != null || budgetMax != null);

const budgetOr = (none: string) => (request: Budgeted) =>
  hasBudget(request) ? formatJobRequestBudget(request.budgetMin, request.budgetMax) : none;

/** Where the whole request is shown. */
export const budgetLine = budgetOr(formatJobRequestBudget(null, null));

/** In a short list. */
export const requestBudgetWords = budgetOr('No budget given');

/** "Lahug, Cebu City" */
export const placeWords = ({ barangay, city }: Placed): string =>
  [barangay, city].filter(Boolean).join(', ');

/** "Lahug, Cebu City · 2.4 km away" */
export const requestAreaWords = (
  request: Placed & Pick<ProviderJobRequest, 'distanceKm'>,
  unknownPlace = '',
): string =>
  [placeWords(request) || unknownPlace, distanceAwayWords(request.distanceKm)]
    .filter(Boolean)
    .join(' · ');
