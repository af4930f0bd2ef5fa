import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { ChooseProvider } from '@/areas/chat/customer/ChooseProvider';
import { CustomerThread } from '@/areas/chat/customer/CustomerThread';
import type { useOpenChat } from '@/areas/chat/open/useOpenChat';
import { ProviderThread } from '@/areas/chat/provider/ProviderThread';
import { obColors } from '@/components/theme/original-blue';
import { sideOn } from '@/services/account/record-side';
import type { ChatRole, Conversation } from '@/services/chat/chat.types';
import { useAuthStore } from '@/services/session/auth.store';

export type OpenedChatProps = {
  bookingId: string;
  conversation: Conversation;
  /** None inside another screen, which has the header and the way back. */
  onBack?: () => void;
};

type OpenedChatViewProps = Omit<OpenedChatProps, 'conversation'> & {
  chat: ReturnType<typeof useOpenChat>;
  /** That of the screen around it. */
  side: ChatRole;
  /** What stands there until the conversation is open. */
  children: ReactNode;
};

/** A conversation as the side sees it that the person has in it. */
export function OpenedChat({ chat, side, children, ...place }: OpenedChatViewProps) {
  const user = useAuthStore((state) => state.user);
  const { conversation, failure } = chat;
  if (conversation) {
    const own = sideOn(conversation, user) ?? side;
    const Thread = own === 'customer' ? CustomerThread : ProviderThread;
    return <Thread key={conversation.id} conversation={conversation} {...place} />;
  }
  // Only a customer has several to write to, whatever the screen: the request is the person's own.
  if (failure?.code === 'CHOOSE_THREAD') return <ChooseProvider {...place} />;
  return <View style={styles.screen}>{children}</View>;
}

const styles = StyleSheet.create({ screen: { backgroundColor: obColors.surface, flex: 1 } });
