import { ProfileMenu } from '@/areas/account/profile-menu/ProfileMenu';
import { useProfileMenuStore } from '@/areas/frames/profile-menu.store';

/** Draws the profile menu that any header of the app opens. The menu itself is loaded with the first one. */
export function ProfileMenuHost() {
  const isOpen = useProfileMenuStore((state) => state.shown !== null);
  return isOpen ? <ProfileMenu /> : null;
}
