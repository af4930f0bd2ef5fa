/** How something is called that a Service Provider offers: one job type, or a whole category. All pure functions. */
type OfferedService = {
  scope?: string | null;
  subcategoryId?: string | null;
  subcategoryName?: string | null;
  categoryName?: string | null;
  /** Some job types of the category were taken out. */
  hasSpecialtyExclusions?: boolean | null;
};

export const isWholeCategoryService = ({ scope, subcategoryId }: OfferedService): boolean =>
  scope === 'category' || !subcategoryId;

export function serviceDisplayName(service: OfferedService): string {
  if (!isWholeCategoryService(service)) return service.subcategoryName?.trim() || 'Service';
  const category = service.categoryName?.trim();
  if (!category) return 'All jobs in a category';
  return service.hasSpecialtyExclusions ? `${category} jobs` : `All ${category} jobs`;
}

/** The category of a job type. */
export const serviceSubtitle = (service: OfferedService): string =>
  isWholeCategoryService(service) ? '' : (service.categoryName?.trim() ?? '');
