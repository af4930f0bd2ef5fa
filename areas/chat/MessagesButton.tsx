import { useRouter } from 'expo-router';

import { useChatUnreadCount } from '@/areas/chat/useChatInbox';
import { HeaderIconButton } from '@/components/HeaderIconButton';
import { MessageSquare } from '@/components/icons';
import { obColors } from '@/components/theme/original-blue';
import { Routes } from '@/constants/routes';

/** The way to a Service Provider's conversations, in the header band. */
export function MessagesButton({ testID }: { testID: string }) {
  const router = useRouter();
  return (
    <HeaderIconButton
      count={useChatUnreadCount('provider')}
      label="Messages"
      onPress={() => router.push(Routes.PROVIDER.MESSAGES)}
      testID={testID}
    >
      <MessageSquare color={obColors.headerInk} size={24} />
    </HeaderIconButton>
  );
}
