import { useEffect } from 'react';

import { useSocketEvent } from '@/hooks/useSocketEvent';
import {
  chatMessageRecord,
  conversationStateRecord,
  type ChatMessage,
  type ConversationStateEvent,
} from '@/services/chat/chat.types';
import { REALTIME_EVENTS } from '@/services/realtime/realtime-events';
import { joinConversation, leaveConversation } from '@/services/realtime/socket.service';
import { fieldsOf, isFilled } from '@/utils/records';

type ConversationHandlers = {
  onMessage: (message: ChatMessage) => void;
  /** Told the user id of whoever has read the other side's messages. */
  onRead: (readerId: string) => void;
  onState: (event: ConversationStateEvent) => void;
  onTyping: (userId: string, isTyping: boolean) => void;
};

/** Hears what happens in one conversation for as long as its thread is open. */
export function useConversationSocket(
  conversationId: string,
  { onMessage, onRead, onState, onTyping }: ConversationHandlers,
): void {
  useEffect(() => {
    joinConversation(conversationId);
    return () => leaveConversation(conversationId);
  }, [conversationId]);

  useSocketEvent(REALTIME_EVENTS.NEW_MESSAGE, (payload) => {
    const message = chatMessageRecord().safeParse(payload).data;
    if (message?.conversationId === conversationId) onMessage(message);
  });
  useSocketEvent(REALTIME_EVENTS.MESSAGES_READ, (payload) => {
    const { conversationId: readIn, readBy } = fieldsOf(payload);
    if (readIn === conversationId && isFilled(readBy)) onRead(readBy);
  });
  useSocketEvent(REALTIME_EVENTS.CONVERSATION_STATE, (payload) => {
    const event = conversationStateRecord().safeParse(payload).data;
    if (event?.conversationId === conversationId) onState(event);
  });

  const hearTyping = (isTyping: boolean) => (payload: unknown) => {
    const { conversationId: typedIn = conversationId, userId } = fieldsOf(payload);
    if (typedIn === conversationId && isFilled(userId)) onTyping(userId, isTyping);
  };
  useSocketEvent(REALTIME_EVENTS.TYPING_START, hearTyping(true));
  useSocketEvent(REALTIME_EVENTS.TYPING_STOP, hearTyping(false));
}
