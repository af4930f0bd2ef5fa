import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent, useRef } from 'react';

import { requestChatListRefresh } from '@/areas/chat/useChatInbox';
import { useAppActive } from '@/hooks/usePollWhileFocused';
import { useScreenFocused } from '@/hooks/useScreenFocused';
import { useSocketConnected } from '@/hooks/useSocketEvent';
import { conversationRead } from '@/services/chat/chat.cache';
import { markConversationRead } from '@/services/chat/chat.service';
import type { ChatMessage } from '@/services/chat/chat.types';
import { notificationsChanged } from '@/services/notifications/notification.cache';
import { emitMarkRead } from '@/services/realtime/socket.service';

/** So many messages come in a burst that each can't have a call of its own. */
const READ_MARK_DELAY_MS = 1000;

type ReadMarksOptions = {
  conversationId: string;
  viewerId: string | null;
  messages: readonly ChatMessage[];
  /** The newest messages are on the screen. */
  isReady: boolean;
  /** Keeps what the service has been told, so that it isn't told again. */
  markRead: (isSeen: (message: ChatMessage) => boolean) => void;
};

/**
 * Tells the service what the viewer has read: whatever is unread in the list, whichever way it came, but only while the
 * conversation is before somebody's eyes.
 */
export function useReadMarks({
  conversationId,
  viewerId,
  messages,
  isReady,
  markRead,
}: ReadMarksOptions): void {
  const queryClient = useQueryClient();
  const isFocused = useScreenFocused();
  const isActive = useAppActive();
  const isConnected = useSocketConnected();
  const isSeen = isReady && isFocused && isActive;
  const hasMarked = useRef(false);

  const isUnread = (message: ChatMessage) => message.senderId !== viewerId && !message.isRead;
  const unreadCount = messages.filter(isUnread).length;

  const mark = useEffectEvent(async () => {
    const seen = new Set(messages.filter(isUnread).map(({ id }) => id));
    hasMarked.current = true;
    emitMarkRead(conversationId);
    try {
      await markConversationRead(conversationId);
    } catch {
      // The next message, return or connection tries again.
      return;
    }
    markRead(({ id }) => seen.has(id));
    conversationRead(queryClient, conversationId);
    requestChatListRefresh(queryClient);
    void notificationsChanged(queryClient);
  });

  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => {
    if (!isSeen || timer.current !== undefined) return;
    // Opening a conversation reads it, also what lies before the newest messages.
    if (unreadCount === 0 && hasMarked.current) return;
    timer.current = setTimeout(
      () => {
        timer.current = undefined;
        void mark();
      },
      hasMarked.current ? READ_MARK_DELAY_MS : 0,
    );
  }, [isSeen, messages, unreadCount, isConnected]);

  useEffect(() => {
    if (!isSeen) return undefined;
    return () => {
      clearTimeout(timer.current);
      timer.current = undefined;
    };
  }, [isSeen]);
}
