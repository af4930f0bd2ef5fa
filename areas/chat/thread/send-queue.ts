import { createStore } from 'zustand';

import { sendErrorCopy } from '@/areas/chat/thread/send-error-copy';
import { getMessagesPage, sendChatMessage } from '@/services/chat/chat.service';
import type { ChatMessage, SentMessageType } from '@/services/chat/chat.types';
import { sendUnderId, sendOrCheck } from '@/services/http/send-once';
import { apiErrorInfo } from '@/services/media/media-errors';
import type { PickedMedia } from '@/services/media/media-types';
import { MediaUploadError, uploadPickedMedia } from '@/services/media/media-upload';
import { useAuthStore } from '@/services/session/auth.store';
import { getTabAccountId } from '@/services/storage/secure-storage';
import { showToast } from '@/services/toast.service';
import { newTurns } from '@/utils/in-turn';
import { uuidV4 } from '@/utils/uuid-v4';

/** Messages among which one that was just sent is looked for. */
const FIND_AMONG = 100;

/** For whoever has left the conversation. */
const MAY_BE_LOST = 'Your chat message may not have arrived. Open the chat to see.';

export type PendingChatMessage = {
  localId: string;
  /** Both ids stay the same for every try, so that the service stores the file and the message once. */
  clientMessageId: string;
  clientUploadId: string;
  messageType: SentMessageType;
  /** What was typed with a photo or a voice note, if anything. */
  content: string;
  picked: PickedMedia | null;
  /** Known once the file is stored: a further try needn't upload it again. */
  mediaId: string | null;
  status: 'sending' | 'failed';
  /** The share of the file that is uploaded, from 0 to 1. */
  progress: number;
  error: string | null;
};

export type SendQueueOptions = {
  conversationId: string;
  voiceMaxSeconds: number;
  /** A message has arrived, whether or not somebody still sees the conversation. */
  onArrived: () => void;
};

/** An open thread of the conversation. */
export type QueueViewer = {
  /** Takes the message as the service has stored it. */
  onStored: (message: ChatMessage) => void;
  /** The conversation turned out to be closed. */
  onReadOnly: () => void;
};

/**
 * What was sent from an open conversation and isn't stored yet: several messages at once, each with its own state, where
 * `usePress` has room for one. The conversation may be open twice, in a chat over a chat. When its last thread closes, what
 * is under way may still arrive; what has failed, or fails then, goes with its file, and the writer is told.
 */
export function createSendQueue(startOptions: SendQueueOptions) {
  const store = createStore<readonly PendingChatMessage[]>(() => []);
  const { getState: getEntries } = store;
  const publish = (next: readonly PendingChatMessage[]) => store.setState(next, true);
  /** Words don't wait for a photo, nor does a voice note: its upload may take minutes. */
  const inTurn = { text: newTurns(), image: newTurns(), voice: newTurns() };
  let options = startOptions;
  const viewers = new Set<QueueViewer>();
  const writerId = getTabAccountId();
  const isSomebodyElse = () => getTabAccountId() !== writerId;
  /** The conversation closes with the session, and the writer is on the way to signing in again. */
  const hasExpired = () => getTabAccountId() === null && useAuthStore.getState().sessionExpired;

  const change = (localId: string, changes: Partial<PendingChatMessage>) =>
    publish(
      getEntries().map((entry) => (entry.localId === localId ? { ...entry, ...changes } : entry)),
    );

  /** Nobody waits for these any more. */
  function drop(isOver: (entry: PendingChatMessage) => boolean): void {
    const over = getEntries().filter(isOver);
    if (over.length === 0) return;
    publish(getEntries().filter((entry) => !over.includes(entry)));
    for (const { picked } of over) picked?.releaseSource?.();
  }

  const hasFailed = ({ status }: PendingChatMessage) => status === 'failed';

  /** Nobody can send it again: the threads are closed. */
  function dropFailed(): void {
    if (viewers.size > 0 || !getEntries().some(hasFailed)) return;
    drop(hasFailed);
    if (!isSomebodyElse() || hasExpired()) showToast(MAY_BE_LOST, 'warning');
  }

  async function upload({ localId, clientUploadId }: PendingChatMessage, picked: PickedMedia) {
    const { conversationId, voiceMaxSeconds } = options;
    const mediaId = await uploadPickedMedia(picked, clientUploadId, {
      purpose: 'chat',
      conversationId,
      limits: { voiceMaxSeconds },
      onProgress: (done, total) => change(localId, { progress: total > 0 ? done / total : 0 }),
    });
    change(localId, { mediaId });
    return mediaId;
  }

  const post = (entry: PendingChatMessage, mediaId: string | null) => {
    const { conversationId } = options;
    const { messageType, content, clientMessageId } = entry;
    const message = { messageType, content, mediaId, clientMessageId };
    return sendOrCheck(
      () => sendUnderId(() => sendChatMessage(conversationId, message)),
      async () => {
        const { messages } = await getMessagesPage(conversationId, { limit: FIND_AMONG });
        return messages.find((stored) => stored.clientMessageId === clientMessageId) ?? null;
      },
    );
  };

  /** Files go up side by side, and the messages of each kind out in the order in which they were written. */
  async function send(entry: PendingChatMessage): Promise<void> {
    const { localId, messageType, picked } = entry;
    change(localId, { status: 'sending', error: null });
    const uploading = entry.mediaId ?? (picked && upload(entry, picked));
    const posting = inTurn[messageType](async () => {
      const mediaId = await uploading;
      if (isSomebodyElse()) throw new Error('The writer has signed out.');
      return post(entry, mediaId);
    });
    try {
      const [message] = await Promise.all([posting, uploading]);
      for (const viewer of viewers) viewer.onStored(message);
      options.onArrived();
      drop((known) => known.localId === localId);
    } catch (failure) {
      const cause = failure instanceof MediaUploadError ? failure.cause : failure;
      if (apiErrorInfo(cause).code === 'THREAD_READ_ONLY')
        for (const viewer of viewers) viewer.onReadOnly();
      change(localId, {
        status: 'failed',
        error: sendErrorCopy(failure, entry, options.voiceMaxSeconds),
      });
      dropFailed();
    }
  }

  return {
    store,
    getEntries,
    configure(next: SendQueueOptions): void {
      options = next;
    },

    queueSend(
      messageType: SentMessageType,
      content: string,
      picked: PickedMedia | null = null,
    ): void {
      const entry: PendingChatMessage = {
        localId: uuidV4(),
        clientMessageId: uuidV4(),
        clientUploadId: uuidV4(),
        messageType,
        content,
        picked,
        mediaId: null,
        status: 'sending',
        progress: 0,
        error: null,
      };
      publish([...getEntries(), entry]);
      void send(entry);
    },
    retry(localId: string): void {
      const entry = getEntries().find((known) => known.localId === localId);
      if (entry?.status === 'failed') void send(entry);
    },
    remove(localId: string): void {
      const entry = getEntries().find((known) => known.localId === localId);
      if (entry?.status === 'failed') drop((known) => known === entry);
    },
    /** For those whose stored copy came by another road than the answer. */
    forget: drop,
    /** Says that somebody sees the messages, until they call what it returns. */
    open(viewer: QueueViewer): () => void {
      viewers.add(viewer);
      return () => {
        viewers.delete(viewer);
        dropFailed();
      };
    },
  };
}
