import { queryOptions, useQuery } from '@tanstack/react-query';

import {
  getWaitlistFormConfig,
  type WaitlistFormConfig,
  type WaitlistRole,
} from '@/services/places/waitlist.service';

/** What the waiting-list form needs from the service, read once for all screens that lead to it. */
const waitlistFormConfigQuery = (role: WaitlistRole) =>
  queryOptions({
    queryKey: ['waitlist-form-config', role],
    queryFn: () => getWaitlistFormConfig(role),
    staleTime: 300000,
  });

export const useWaitlistFormConfig = (role: WaitlistRole, enabled = true) =>
  useQuery({ ...waitlistFormConfigQuery(role), enabled });

/** Without a consent to agree to, nobody can be put on the list. */
export const isWaitlistOpen = (config?: WaitlistFormConfig): boolean =>
  Boolean(config?.enabled && config.purpose);
