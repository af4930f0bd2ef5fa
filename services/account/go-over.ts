import { PROFILE_KIND_TITLE, profileId } from '@/services/account/account-profiles.service';
import { isProfileOf, useProfileSwitchStore } from '@/services/account/profile-switch.store';
import type { Side } from '@/services/account/record-side';
import { useAuthStore, type UserRole } from '@/services/session/auth.store';

function sideOf(role: UserRole | null | undefined, activeProfileId: string | null): Side | null {
  if (role !== 'customer' && role !== 'provider') return null;
  const other = role === 'customer' ? 'provider' : 'customer';
  return isProfileOf(other, activeProfileId) ? other : role;
}

/** The side that the person uses the app on; team members have none. */
export function useSideInUse(): Side | null {
  const role = useAuthStore(({ user }) => user?.role);
  const activeProfileId = useProfileSwitchStore((state) => state.activeProfileId);
  return sideOf(role, activeProfileId);
}

/** Before a page of that side is opened from somewhere else: whoever isn't there goes over, and is told so. */
export function goOverTo(side: Side): void {
  const { user } = useAuthStore.getState();
  const { activeProfileId, switchTo } = useProfileSwitchStore.getState();
  const from = sideOf(user?.role, activeProfileId);
  if (!user || !from || from === side) return;
  switchTo({
    fromId: profileId(from, user),
    toId: profileId(side, user),
    toTitle: PROFILE_KIND_TITLE[side],
  });
}
