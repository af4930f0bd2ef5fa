import { useQuery } from '@tanstack/react-query';

import { getCatalogGroups, getCategories } from '@/services/catalogue/catalog.service';

/** The services as the waiting-list screens name them, shown before the service has opened. */
export const useWaitlistCategories = () =>
  useQuery({ queryKey: ['waitlist-categories'], queryFn: getCategories });

/** They only sort the services, so one try is enough. */
export const useWaitlistGroups = () =>
  useQuery({ queryKey: ['waitlist-catalog-groups'], queryFn: getCatalogGroups, retry: false });
