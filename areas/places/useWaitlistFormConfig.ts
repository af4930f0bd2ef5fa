import { useQuery } from '@tanstack/react-query';

import {
  getWaitlistFormConfig,
  type WaitlistFormConfig,
  type WaitlistRole,
} from '@/services/places/waitlist.service';

/** What the waiting-list form needs from the service, read once for all screens that lead to it. */
export const useWaitlistFormConfig = (role: WaitlistRole, enabled = true) =>
  useQuery({
    queryKey: ['waitlist-form-config', role],
    queryFn: () => getWaitlistFormConfig(role),
    enabled,
  });

/** Whether to offer the list. As long as nothing is known, its own screen is the one to say that it is closed. */
export function useMayJoinWaitlist(role: WaitlistRole, isWanted = true): boolean {
  const { data } = useWaitlistFormConfig(role, isWanted);
  return isWanted && (!data || isWaitlistOpen(data));
}

/** Without a consent to agree to, nobody can be put on the list. */
export const isWaitlistOpen = (config?: WaitlistFormConfig): boolean =>
  Boolean(config?.enabled && config.purpose);
