import { useLocalSearchParams } from 'expo-router';

import { chatOpening, helpAudienceOf } from '@/areas/support/assistant/chat-opening';
import { SupportHelp } from '@/areas/support/assistant/SupportHelp';
import { Routes } from '@/constants/routes';
import { useProfileSwitchStore } from '@/services/account/profile-switch.store';
import { useAuthStore } from '@/services/session/auth.store';

/** The help assistant, opened from another screen about what stood there. */
export function SupportChatScreen() {
  const params = useLocalSearchParams();
  const role = useAuthStore(({ user }) => user?.role);
  const activeProfileId = useProfileSwitchStore((state) => state.activeProfileId);
  return (
    <SupportHelp
      audience={helpAudienceOf(params.type, activeProfileId, role)}
      fallback={Routes.SUPPORT.INBOX}
      {...chatOpening(params)}
    />
  );
}
