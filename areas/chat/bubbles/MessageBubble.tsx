import { cardLookOf } from '@/areas/chat/bubbles/card-looks';
import { MessageCard } from '@/areas/chat/bubbles/MessageCard';
import { SpeechBubble, type Sender } from '@/areas/chat/bubbles/SpeechBubble';
import { SupportLine } from '@/areas/chat/bubbles/SupportLine';
import { SystemLine } from '@/areas/chat/bubbles/SystemLine';
import type { ChatMessage } from '@/services/chat/chat.types';

export type SystemAction = { label: string; onPress: () => void };

type MessageBubbleProps = {
  message: ChatMessage;
  isMine: boolean;
  /** Fills the viewer's own bubbles. */
  accent: string;
  /** Given for messages that may be reported: a long press on the other side's calls it. */
  onReport?: (messageId: string) => void;
  /** The other side. */
  sender?: Sender;
  /** False leaves the photo's room empty, so that the bubbles of a run stand in line. */
  showSenderPhoto?: boolean;
  maxBubbleWidth?: number;
  /** The support team wrote this line. */
  support?: boolean;
  /** The words of an automatic line. */
  systemText?: string;
  /** What can be done about an automatic line, or about a card. */
  systemAction?: SystemAction | null;
  onCardAction?: (message: ChatMessage) => void;
};

/** One message of a conversation, as the service keeps it. */
export function MessageBubble({
  message,
  isMine,
  accent,
  onReport,
  sender,
  showSenderPhoto,
  maxBubbleWidth,
  support = false,
  systemText,
  systemAction,
  onCardAction,
}: MessageBubbleProps) {
  const cardLook = message.redacted ? undefined : cardLookOf(message);
  if (cardLook) {
    const press = onCardAction ? () => onCardAction(message) : systemAction?.onPress;
    return (
      <MessageCard
        action={press && { label: systemAction?.label ?? cardLook.action, onPress: press }}
        look={cardLook}
        maxWidth={maxBubbleWidth}
        message={message}
        text={systemText}
      />
    );
  }
  if (message.messageType !== 'system') {
    return (
      <SpeechBubble
        accent={accent}
        isMine={isMine}
        maxWidth={maxBubbleWidth}
        message={message}
        onReport={onReport}
        sender={sender}
        showSenderPhoto={showSenderPhoto}
      />
    );
  }
  return support ? (
    <SupportLine maxWidth={maxBubbleWidth} message={message} />
  ) : (
    <SystemLine action={systemAction} message={message} text={systemText} />
  );
}
