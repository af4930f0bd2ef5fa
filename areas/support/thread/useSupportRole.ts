import { useSideInUse } from '@/services/account/profile-switch.store';
import { useAuthStore } from '@/services/session/auth.store';
import type { UserRole } from '@/services/session/signed-in-user';

export type SupportRole = UserRole | null | undefined;

/** As whom somebody looks at what a case is about: the side that they use, or a team member. */
export function useSupportRole(): SupportRole {
  const role = useAuthStore(({ user }) => user?.role);
  return useSideInUse() ?? role;
}
