import {
  getInbox,
  getMessagesPage,
  markConversationRead,
  openConversation,
  sendChatMessage,
} from '@/services/chat/chat.service';
import { fakeService } from '@/tests/support/fake-service';

const service = fakeService();
const CHATS = '/api/v1/conversations';

it('asks only for what is named', async () => {
  service.on('GET', CHATS, { data: {} });
  service.on('GET', `${CHATS}/:id/messages`, { data: [] });
  service.on('POST', CHATS, { data: { id: 'c1' } });
  service.on('POST', `${CHATS}/:id/messages`, { data: { id: 'm1' } });

  await getInbox();
  await getMessagesPage('c1');
  await getMessagesPage('c1', { after: 'm1', limit: 100 });
  await openConversation({ bookingId: 'b1' });
  await sendChatMessage('c1', { messageType: 'text', content: 'Hi', clientMessageId: 'x' });
  expect(service.calls.map(({ query, body }) => body ?? query)).toEqual([
    { view: 'inbox', state: 'all', page: '1', pageSize: '20' },
    { limit: '30' },
    { after: 'm1', limit: '100' },
    { bookingId: 'b1' },
    { messageType: 'text', content: 'Hi', clientMessageId: 'x' },
  ]);
});

it('makes do with answers that lack something', async () => {
  service.on('GET', CHATS, { data: { items: 'none' } });
  service.on('GET', `${CHATS}/:id/messages`, {
    data: [null, { content: 'no id' }, { id: 'm1', isRead: 'yes', media: 7 }],
    meta: { hasMore: 'true' },
  });
  await expect(getInbox({ pageSize: 50 })).resolves.toEqual({
    items: [],
    meta: { total: 0, page: 1, pageSize: 50, totalPages: 0 },
  });
  await expect(getMessagesPage('c1')).resolves.toMatchObject({
    messages: [{ id: 'm1', isRead: false, media: null }],
    hasMore: false,
    nextBefore: null,
    conversation: null,
  });
});

it('never lets an id lead to another address', async () => {
  await expect(markConversationRead('..')).rejects.toThrow('no valid id');
  expect(service.calls).toEqual([]);
});
