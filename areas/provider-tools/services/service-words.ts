/** What is to know about a service that is offered, or could be. All pure functions. */
import type { Category } from '@/services/catalogue/catalog.service';
import type { MyServicesContext, ProviderService } from '@/services/provider/provider-self.types';
import { isWholeCategoryService } from '@/utils/provider-service-labels';

export const EVERY_JOB_TYPE = 'Every job type in this service';
export const ALL_BUT_REMOVED = 'Every job type except the ones you removed';

const areaName = (name: string | null | undefined) => name?.trim() || 'your area';

/** The weightiest thing about a service in the list. */
export function serviceRowLine(service: ProviderService): string | undefined {
  if (service.categoryState === 'closed')
    return 'Closed by Dalvenora. Customers cannot request this.';
  if (service.jobTypeActive === false)
    return 'Dalvenora stopped this job type. Customers cannot request it.';
  if (service.closedHere)
    return `Closed in ${areaName(service.homeAreaName)} by Dalvenora. Nearby open areas can still send requests.`;
  if (service.approvalState === 'pending')
    return 'Waiting for Dalvenora to approve it. No requests until then.';
  if (service.categoryState === 'recruiting')
    return 'Not open to customers yet. You get requests once it opens.';
  if (service.hasSpecialtyExclusions) return ALL_BUT_REMOVED;
  if (isWholeCategoryService(service)) return EVERY_JOB_TYPE;
  return service.categoryName || undefined;
}

/** What to know before a service of this category is added. `whole`: all of it is offered already. */
export function categoryNotes(
  category: Category,
  context: MyServicesContext | undefined,
  whole: ProviderService | undefined,
): string[] {
  const notes: string[] = [];
  if (context?.closedCategoryIds?.includes(category.id))
    notes.push(
      `Closed in ${areaName(context.homeAreaName)} by Dalvenora. You can still add it for nearby open areas.`,
    );
  else if (category.showToCustomers === false)
    notes.push('Not open to customers yet. Add it now to be ready.');
  if (context?.approvalRequired && !whole)
    notes.push('Dalvenora checks each new service before you get requests for it.');
  return notes;
}

/** How job types and the whole of a category go together. */
export function jobTypeHint(whole: ProviderService | undefined): string {
  if (!whole)
    return 'Add every job type, or only the ones you offer. Customers can see them on your profile.';
  return whole.hasSpecialtyExclusions
    ? 'Some job types are excluded from your whole-service coverage. Add any job type below to include it again.'
    : 'To get only some job types, add them here, then remove the whole service from Your services.';
}
