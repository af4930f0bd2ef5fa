import type { Conversation, InboxItem } from '@/services/chat/chat.types';
import type { fakeService } from '@/tests/support/fake-service';

export const BOOKING = 'b0000000-0000-4000-8000-00000000ab12';

export const PROVIDER_SIDE = {
  userId: 'provider 1',
  role: 'provider',
  displayName: 'Ana Cruz',
  businessName: 'Ana Home Services',
  providerId: 'p1',
} as const;

export const conversation = (fields: Partial<InboxItem> = {}): InboxItem => ({
  id: 'c1',
  bookingId: BOOKING,
  stage: 'request',
  state: 'open',
  customerId: 'u1',
  providerId: PROVIDER_SIDE.userId,
  otherParty: PROVIDER_SIDE,
  context: { serviceName: 'Aircon cleaning', barangay: 'Poblacion', city: 'Makati' },
  unreadCount: 0,
  ...fields,
});

/** The conversations of the signed-in person, which a test changes as it goes on. */
export function chatsOnService(service: ReturnType<typeof fakeService>) {
  const chats = {
    inbox: [conversation()],
    opened: conversation() as Conversation,
    messages: [] as object[],
  };
  const path = '/api/v1/conversations';
  service.on('GET', path, () => ({ data: { items: structuredClone(chats.inbox), meta: {} } }));
  service.on('POST', path, () => ({ data: structuredClone(chats.opened) }));
  service.on('GET', `${path}/unread/count`, { data: { unreadCount: 0 } });
  service.on('GET', `${path}/:id/messages`, () => ({ data: structuredClone(chats.messages) }));
  service.on('POST', `${path}/:id/read`, { data: null });
  service.on('GET', '/api/v1/bookings/:id/call-availability', {
    data: { call: { available: false, reason: 'not_paid' } },
  });
  return chats;
}
