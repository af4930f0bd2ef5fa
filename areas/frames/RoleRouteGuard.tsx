import { Redirect } from 'expo-router';
import type { ReactNode } from 'react';

import { ROLE_HOMES, Routes } from '@/constants/routes';
import { isProfileOf, useProfileSwitchStore } from '@/services/account/profile-switch.store';
import { useAuthStore, type UserRole } from '@/services/session/auth.store';

/** Where a signed-in person belongs; without a role that the app knows, that is sign-in. */
export const getRoleHomeRoute = (role: string | null | undefined): string =>
  ROLE_HOMES.get(role) ?? Routes.AUTH.LOGIN;

/** Someone with both profiles may use the other one's screens for as long as they have switched to it. */
function usesOtherProfile(
  role: UserRole,
  allowedRoles: readonly UserRole[],
  activeProfileId: string | null,
): boolean {
  if (role !== 'customer' && role !== 'provider') return false;
  const other = role === 'provider' ? 'customer' : 'provider';
  return allowedRoles.includes(other) && isProfileOf(other, activeProfileId);
}

type RoleRouteGuardProps = {
  allowedRoles: readonly UserRole[];
  children: ReactNode;
  signInHref?: string;
  /** Lets everybody in who is signed in, whatever their role. */
  allowCurrentUser?: boolean;
};

/** Stands before a group of screens that belongs to one kind of user, and sends everyone else where they belong. */
export function RoleRouteGuard({
  allowedRoles,
  children,
  signInHref = Routes.AUTH.LOGIN,
  allowCurrentUser = false,
}: RoleRouteGuardProps) {
  const isAuthenticated = useAuthStore((state) => state.isAuthenticated);
  const role = useAuthStore((state) => state.user?.role);
  const activeProfileId = useProfileSwitchStore((state) => state.activeProfileId);

  if (!isAuthenticated || !role) return <Redirect href={signInHref} />;
  const mayEnter =
    allowCurrentUser ||
    allowedRoles.includes(role) ||
    usesOtherProfile(role, allowedRoles, activeProfileId);
  return mayEnter ? children : <Redirect href={getRoleHomeRoute(role)} />;
}
