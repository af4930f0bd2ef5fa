import { useEffect, useLayoutEffect, useState } from 'react';
import { useStore } from 'zustand';

import {
  createSendQueue,
  type PendingChatMessage,
  type SendQueueOptions,
} from '@/areas/chat/thread/send-queue';
import type { ChatMessage } from '@/services/chat/chat.types';

type SendQueueHookOptions = SendQueueOptions & {
  viewerId: string | null;
  messages: readonly ChatMessage[];
};

/** The messages on their way out of an open conversation, without those whose stored copy is in the list already. */
export function useSendQueue({ viewerId, messages, ...options }: SendQueueHookOptions) {
  const [queue] = useState(() => createSendQueue(options));
  useLayoutEffect(() => queue.configure(options));
  const entries = useStore(queue.store);
  useEffect(() => queue.open(), [queue]);

  const isStored = ({ clientMessageId }: PendingChatMessage) =>
    viewerId !== null &&
    messages.some(
      (message) => message.clientMessageId === clientMessageId && message.senderId === viewerId,
    );
  const stored = entries.filter(isStored);
  useEffect(() => {
    if (stored.length > 0) queue.forget((entry) => stored.includes(entry));
  });

  return {
    pending: entries.filter((entry) => !stored.includes(entry)),
    queueSend: queue.queueSend,
    retry: queue.retry,
    remove: queue.remove,
  };
}
