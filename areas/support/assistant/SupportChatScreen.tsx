import { useLocalSearchParams } from 'expo-router';

import { chatOpening, helpAudienceOf } from '@/areas/support/assistant/chat-opening';
import { SupportHelp } from '@/areas/support/assistant/SupportHelp';
import { Routes } from '@/constants/routes';
import { useSideInUse } from '@/services/account/profile-switch.store';

/** The help assistant, opened from another screen about what stood there. */
export function SupportChatScreen() {
  const params = useLocalSearchParams();
  return (
    <SupportHelp
      audience={helpAudienceOf(params.type, useSideInUse())}
      fallback={Routes.SUPPORT.INBOX}
      {...chatOpening(params)}
    />
  );
}
