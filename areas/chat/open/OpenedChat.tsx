import { CustomerThread } from '@/areas/chat/customer/CustomerThread';
import { ProviderThread } from '@/areas/chat/provider/ProviderThread';
import { sideOn } from '@/services/account/record-side';
import type { ChatRole, Conversation } from '@/services/chat/chat.types';
import { useAuthStore } from '@/services/session/auth.store';

export type OpenedChatProps = {
  bookingId: string;
  conversation: Conversation;
  /** None inside another screen, which has the header and the way back. */
  onBack?: () => void;
};

/** A conversation as the side sees it that the person has in it; `side` is that of the screen around it. */
export function OpenedChat({ side, ...chat }: OpenedChatProps & { side: ChatRole }) {
  const user = useAuthStore((state) => state.user);
  const own = sideOn(chat.conversation, user) ?? side;
  const Thread = own === 'customer' ? CustomerThread : ProviderThread;
  return <Thread key={chat.conversation.id} {...chat} />;
}
