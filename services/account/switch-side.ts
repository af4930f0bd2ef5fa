import { PROFILE_KIND_TITLE, profileId } from '@/services/account/account-profiles.service';
import {
  sideInUse,
  useProfileSwitchStore,
  type Side,
} from '@/services/account/profile-switch.store';
import { useAuthStore } from '@/services/session/auth.store';

/** Goes on as the customer, or the Service Provider, that the person is too. A note says so, with a way back. */
export function switchSideTo(side: Side, goBack?: () => boolean): void {
  const { user } = useAuthStore.getState();
  const from = sideInUse();
  if (!user || !from) return;
  useProfileSwitchStore.getState().switchTo({
    fromId: profileId(from, user),
    toId: profileId(side, user),
    toTitle: PROFILE_KIND_TITLE[side],
    goBack,
  });
}

/** What was open on that side is in front again, which is no switch to tell of. */
export function comeBackTo(side: Side): void {
  const { user } = useAuthStore.getState();
  if (user) useProfileSwitchStore.getState().comeBackTo(profileId(side, user));
}
