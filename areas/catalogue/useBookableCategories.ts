import { useCatalogCategories } from '@/areas/catalogue/useCatalogCategories';
import {
  useCategoryServiceCounts,
  withBookableServices,
} from '@/areas/catalogue/useCategoryServiceCounts';
import { useCustomerServiceCoverage } from '@/areas/catalogue/useCustomerServiceCoverage';

/** What customers can pick from at the job address, and the reads that tell it. */
export function useBookableCategories() {
  const categories = useCatalogCategories();
  const counts = useCategoryServiceCounts();
  const place = useCustomerServiceCoverage();
  const withServices = withBookableServices(categories.data ?? [], counts.data);
  return { categories, counts, place, bookable: place.coverage.dropClosed(withServices) };
}
