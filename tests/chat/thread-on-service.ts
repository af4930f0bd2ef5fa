import type { ChatMessage } from '@/services/chat/chat.types';
import type { fakeService, ServiceAnswer } from '@/tests/support/fake-service';

export const MINUTE = 60_000;
/** "Yesterday" at noon in Manila, whatever day it is. */
const START = Date.now() - 24 * 60 * MINUTE;

/** A conversation as the service keeps it: it answers in pages, and stores a repeated message once. */
export function threadOnService(service: ReturnType<typeof fakeService>) {
  const stored: ChatMessage[] = [];
  const messages = '/api/v1/conversations/:id/messages';

  /** Somebody says something, one minute after the message before it. */
  const say = (fields: Partial<ChatMessage>): ChatMessage => {
    const message: ChatMessage = {
      id: `m${String(stored.length).padStart(4, '0')}`,
      conversationId: 'c1',
      senderId: 'provider 1',
      messageType: 'text',
      content: '',
      isRead: false,
      createdAt: new Date(START + stored.length * MINUTE).toISOString(),
      ...fields,
    };
    stored.push(message);
    return message;
  };

  const store = (body: unknown): ServiceAnswer => {
    const sent = body as Pick<ChatMessage, 'clientMessageId' | 'messageType' | 'content'>;
    const known = stored.find(({ clientMessageId }) => clientMessageId === sent.clientMessageId);
    return { data: known ?? say({ ...sent, senderId: 'u1' }) };
  };

  service.on('GET', messages, ({ query }) => {
    const limit = Number(query.limit);
    const at = (id: string) => stored.findIndex((message) => message.id === id);
    const found = query.after
      ? stored.slice(at(query.after) + 1)
      : stored.slice(0, query.before ? at(query.before) : undefined);
    const page = query.after ? found.slice(0, limit) : found.slice(-limit);
    return { data: structuredClone(page), meta: { hasMore: found.length > page.length } };
  });
  service.on('POST', messages, ({ body }) => store(body));
  service.on('POST', '/api/v1/conversations/:id/read', { data: null });
  return { stored, say, store, path: messages };
}
