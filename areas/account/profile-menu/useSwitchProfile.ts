import { useRouter } from 'expo-router';

import { ROLE_HOMES } from '@/constants/routes';
import { requestShellTab } from '@/hooks/useShellTabNavigation';
import { switchAccountProfile, type AppProfile } from '@/services/account/account-profiles.service';
import { useProfileSwitchStore } from '@/services/account/profile-switch.store';

/**
 * Goes on as another of one's profiles, from its home. It never waits for the service, which only remembers the choice. A
 * form that would be lost on the way asks first.
 */
export function useSwitchProfile(): (from: AppProfile, to: AppProfile) => void {
  const router = useRouter();
  const switchNow = (from: AppProfile, { id, kind, title, photoUrl }: AppProfile) => {
    const { switchTo } = useProfileSwitchStore.getState();
    switchTo({ fromId: from.id, toId: id, toTitle: title, toPhotoUrl: photoUrl });
    if (kind === 'team') return;
    void switchAccountProfile(kind).catch(() => undefined);
    const home = ROLE_HOMES.get(kind);
    if (home) router.replace(home);
  };
  return (from, to) => requestShellTab(() => switchNow(from, to));
}
