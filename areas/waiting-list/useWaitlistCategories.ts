import { useQuery } from '@tanstack/react-query';

import { getCatalogGroups, getCategories } from '@/services/catalogue/catalog.service';

const STALE_MS = 300000;

/** The services as the waiting-list screens name them, shown before the service has opened. */
export const useWaitlistCategories = () =>
  useQuery({ queryKey: ['waitlist-categories'], queryFn: getCategories, staleTime: STALE_MS });

/** They only sort the services, so one try is enough. */
export const useWaitlistGroups = () =>
  useQuery({
    queryKey: ['waitlist-catalog-groups'],
    queryFn: getCatalogGroups,
    staleTime: STALE_MS,
    retry: false,
  });
