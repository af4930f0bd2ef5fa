import { ChatUnavailable, OpeningChat } from '@/areas/chat/open/ChatStates';
import { OpenedChat } from '@/areas/chat/open/OpenedChat';
import { useOpenChat } from '@/areas/chat/open/useOpenChat';
import { unavailableWords } from '@/areas/chat/provider/provider-chat-rules';
import { ScreenHeader } from '@/components/ScreenHeader';
import { providerConversationQuery } from '@/services/chat/chat.cache';

type ProviderChatViewProps = {
  bookingId: string;
  /** None inside another screen, which has the header and the way back. */
  onBack?: () => void;
};

/** A Service Provider's chat with the customer of one request or job. */
export function ProviderChatView({ bookingId, onBack }: ProviderChatViewProps) {
  const chat = useOpenChat(providerConversationQuery(bookingId));
  const { failure } = chat;
  const { words, mayHelp } = unavailableWords(failure ?? { status: 0, code: null });
  const retry = { spoken: 'Retry opening job chat', isBusy: chat.isTrying, onPress: chat.tryAgain };
  return (
    <OpenedChat bookingId={bookingId} chat={chat} onBack={onBack} side="provider">
      {onBack ? <ProviderChatHeader onBack={onBack} /> : null}
      {failure ? (
        <ChatUnavailable
          goBack={onBack && { spoken: 'Go back from unavailable job chat', onPress: onBack }}
          retry={mayHelp ? retry : null}
          words={words}
        />
      ) : (
        <OpeningChat text="Setting up chat..." />
      )}
    </OpenedChat>
  );
}

/** Until the conversation brings its own. */
export const ProviderChatHeader = ({ onBack }: { onBack: () => void }) => (
  <ScreenHeader
    onBack={onBack}
    shellIdPrefix="chat"
    testID="chat-shell-header"
    title="Message customer"
  />
);
