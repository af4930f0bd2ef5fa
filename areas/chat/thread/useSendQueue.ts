import { useEffect, useEffectEvent, useLayoutEffect, useState } from 'react';
import { useStore } from 'zustand';

import {
  createSendQueue,
  type PendingChatMessage,
  type QueueViewer,
  type SendQueueOptions,
} from '@/areas/chat/thread/send-queue';
import type { ChatMessage } from '@/services/chat/chat.types';

type SendQueueHookOptions = SendQueueOptions &
  QueueViewer & {
    viewerId: string | null;
    messages: readonly ChatMessage[];
  };

/**
 * By viewer and conversation. Whoever comes back to a chat finds what is still on its way, and doesn't send it a second
 * time.
 */
const queues = new Map<string, ReturnType<typeof createSendQueue>>();

const isUploading = ({ picked, mediaId }: PendingChatMessage) =>
  picked !== null && mediaId === null;

/** The messages on their way out of an open conversation, without those whose stored copy is in the list already. */
export function useSendQueue({
  viewerId,
  messages,
  onStored,
  onReadOnly,
  ...options
}: SendQueueHookOptions) {
  const key = `${viewerId} ${options.conversationId}`;
  const [queue] = useState(() => queues.get(key) ?? createSendQueue(options));
  useLayoutEffect(() => queue.configure(options));
  const entries = useStore(queue.store);

  const store = useEffectEvent(onStored);
  const shut = useEffectEvent(onReadOnly);
  useEffect(() => {
    queues.set(key, queue);
    return queue.open({ onStored: (message) => store(message), onReadOnly: () => shut() });
  }, [key, queue]);

  const isStored = ({ clientMessageId }: PendingChatMessage) =>
    viewerId !== null &&
    messages.some(
      (message) => message.clientMessageId === clientMessageId && message.senderId === viewerId,
    );
  const stored = entries.filter(isStored);
  useEffect(() => {
    if (stored.length > 0) queue.forget((entry) => stored.includes(entry));
  });

  const pending = entries.filter((entry) => !stored.includes(entry));
  return {
    /** What is still going up stands below the words that pass it by, as it will once all are stored. */
    pending: [...pending].sort((a, b) => Number(isUploading(a)) - Number(isUploading(b))),
    queueSend: queue.queueSend,
    retry: queue.retry,
    remove: queue.remove,
  };
}
