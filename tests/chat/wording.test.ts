import {
  chatSystemLineText,
  inboxPreviewText,
  isSupportMessage,
  partyTitle,
  personUnderTitle,
} from '@/areas/chat/wording/chat-copy';
import { chatDayLabel, isSameManilaDay } from '@/utils/chat-day';
import type { ChatMessage, ChatRole, InboxItem } from '@/services/chat/chat.types';

const ANA = {
  role: 'provider',
  displayName: ' Ana Cruz ',
  businessName: 'Ana Home Services',
} as const;

test.each([
  [ANA, 'Ana Home Services', 'Ana Cruz'],
  [{ ...ANA, displayName: ' ' }, 'Ana Home Services', null],
  [{ ...ANA, businessName: '  ' }, 'Ana Cruz', null],
  [{ ...ANA, role: 'customer' as const }, 'Ana Cruz', null],
  [{ role: 'customer' as const }, 'Customer', null],
  [null, 'Customer', null],
])('the other side %j is called %p, with %p below', (party, title, person) => {
  expect([partyTitle(party, 'Customer'), personUnderTitle(party)]).toEqual([title, person]);
});

test.each<[Partial<ChatMessage>, boolean]>([
  [{ senderId: 'agent' }, true],
  [{ senderId: 'customer' }, false],
  [{ senderId: 'provider' }, false],
  [{ senderId: null }, false],
  [{ senderId: 'customer', senderRole: 'admin' }, true],
  [{ senderId: 'agent', senderRole: 'customer' }, false],
  [{ senderId: 'agent', systemEvent: 'quote_sent' }, false],
  [{ senderId: 'agent', redacted: true }, false],
  [{ senderId: 'agent', messageType: 'text' }, false],
])('a system message %j comes from the support team: %p', (fields, isSupport) => {
  const message = { messageType: 'system', ...fields } as ChatMessage;
  const parties = { customerId: 'customer', providerId: 'provider' };
  expect(isSupportMessage(message, parties)).toBe(isSupport);
});

describe('an automatic line', () => {
  const line = (
    role: ChatRole,
    isMine: boolean,
    fields: Partial<ChatMessage>,
    party: object = ANA,
  ) =>
    chatSystemLineText(
      { content: 'The words of the service.', senderId: isMine ? 'me' : 'other', ...fields },
      { id: 'me', role, otherParty: party },
    );

  test.each<[ChatRole, boolean, Partial<ChatMessage>, string]>([
    ['provider', true, { systemEvent: 'quote_sent' }, 'You sent a quote.'],
    ['customer', false, { systemEvent: 'quote_sent' }, 'Ana Cruz sent a quote.'],
    ['customer', false, { systemEvent: 'quote_expired' }, 'The quote expired.'],
    [
      'customer',
      false,
      { systemEvent: 'counter_offer_declined' },
      'Ana Cruz declined your budget counter-offer.',
    ],
    [
      'customer',
      true,
      { systemEvent: 'quote_declined', systemReason: 'timing' },
      'You declined the quote. Reason: Timing does not work.',
    ],
    [
      'provider',
      false,
      { systemEvent: 'quote_declined', systemReason: 'timing' },
      'Ana Cruz declined your quote. Reason: Timing did not work.',
    ],
    [
      'customer',
      true,
      { systemEvent: 'quote_declined', systemReason: 'other' },
      'You declined the quote.',
    ],
    [
      'customer',
      true,
      { systemEvent: 'quote_declined', systemReason: 'toString' },
      'You declined the quote.',
    ],
    ['customer', true, { systemEvent: 'booking_confirmed' }, 'You booked Ana Home Services.'],
    [
      'provider',
      false,
      { systemEvent: 'provider_reassigned_in' },
      'Dalvenora Support assigned this booking to you.',
    ],
    ['customer', false, { systemEvent: 'something_new' as never }, 'The words of the service.'],
    ['customer', false, { systemEvent: 'quote_sent', redacted: true }, 'The words of the service.'],
  ])('tells a %s (who did it: %p) of %j', (role, isMine, fields, words) => {
    expect(line(role, isMine, fields)).toBe(words);
  });

  test('names the other side by its role when it has no name', () => {
    const sent = { systemEvent: 'quote_sent' } as const;
    expect(line('customer', false, sent, {})).toBe('The Service Provider sent a quote.');
    expect(line('provider', false, sent, {})).toBe('The customer sent a quote.');
  });
});

test.each<[Partial<NonNullable<InboxItem['lastMessage']>> | null, string]>([
  [null, 'No messages yet'],
  [{ messageType: 'text', senderIsMe: true }, 'You: See you'],
  [{ messageType: 'text' }, 'See you'],
  [{ messageType: 'system', senderRole: 'support' }, 'Dalvenora Support: See you'],
  [
    { messageType: 'system', systemEvent: 'quote_declined', senderIsMe: true },
    'You declined the quote.',
  ],
])('the last message %j reads %p in the list', (fields, words) => {
  const lastMessage = fields && { messageType: 'text' as const, preview: 'See you', ...fields };
  expect(inboxPreviewText({ lastMessage, otherParty: ANA }, 'customer')).toBe(words);
});

describe('the days of a chat are those of Manila', () => {
  const at = (manila: string) => `${manila}:00+08:00`;

  test.each([
    ['2026-01-05T23:59', '2026-01-06T00:00', false],
    ['2026-01-06T00:00', '2026-01-06T23:59', true],
  ])('%s and %s are one day: %p', (a, b, isSame) => {
    expect(isSameManilaDay(at(a), at(b))).toBe(isSame);
  });

  test.each([
    ['2026-03-02T00:03', '2026-03-02T00:01', 'Today'],
    ['2026-03-02T00:03', '2026-03-01T23:58', 'Yesterday'],
    ['2026-03-02T00:03', '2026-02-27T12:00', 'Fri, Feb 27'],
    ['2026-03-02T00:03', '2026-03-03T00:00', 'Tue, Mar 3'],
    ['2026-03-02T00:03', '2025-03-02T12:00', 'Mar 2, 2025'],
    ['2026-01-01T09:00', '2025-12-31T09:00', 'Yesterday'],
    ['2026-01-01T09:00', '2025-12-30T09:00', 'Dec 30, 2025'],
  ])('at %s, %s is called %p', (now, date, label) => {
    expect(chatDayLabel(at(date), at(now))).toBe(label);
  });
});
