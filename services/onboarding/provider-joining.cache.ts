/** What the query cache holds of a customer's way to becoming a Service Provider. */
import { queryOptions } from '@tanstack/react-query';

import { getApplicationStatus } from '@/services/onboarding/provider-joining.service';
import { MINUTE_MS } from '@/utils/manila-clock';

export const MENU_APPLICATION_KEY = ['profileApplicationStatus'] as const;

/** How far the person's application has come, for their menus. */
export const menuApplicationQuery = (userId: string | undefined) =>
  queryOptions({
    queryKey: [...MENU_APPLICATION_KEY, userId],
    queryFn: getApplicationStatus,
    staleTime: MINUTE_MS,
    retry: false,
  });
