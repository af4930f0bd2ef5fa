import { ticketContext, ticketFacts, ticketTone } from '@/areas/support/inbox/ticket-words';
import {
  hasSupportReplyToRead,
  supportBookingSummary,
  supportFinishedLine,
  supportListTime,
  supportMessageTime,
  supportReadThrough,
  supportReplyState,
  supportSendFailure,
  supportSpeaker,
} from '@/areas/support/support-thread';
import { handoffTranscript, plainDescription } from '@/areas/support/thread/handoff-transcript';
import { getSupportFollowUpParams } from '@/areas/support/thread/related-records';
import { messageSpeaker, threadItems } from '@/areas/support/thread/thread-items';
import { supportRouteFor } from '@/areas/support/useMessageSupportRoute';
import { ApiError } from '@/services/http/api-client.service';
import { getSupportStatusLabel } from '@/services/support/support-ticket.service';
import { supportTicket } from '@/tests/support-cases/case-on-service';

const NOON = '2026-03-02T04:00:00.000Z';
const MARKER = 'The participant asked to talk to a person.';

describe('the talk with the help assistant', () => {
  test('comes back turn by turn, without the names of pages', () => {
    const text = [
      'Help was opened from a booking.',
      'Participant: My payment is missing.',
      'Source: my bank',
      'Help assistant: It can take an hour.',
      'Then it shows.\nSource: Payments',
      `${MARKER} Topic: payment.`,
      'Opened at 9 AM.',
      'AI assistant: Source: only this',
      'Participant:  ',
    ].join('\r\n\r\n');
    expect(handoffTranscript(text)).toEqual([
      { from: 'system', text: 'Help was opened from a booking.' },
      { from: 'you', text: 'My payment is missing.\n\nSource: my bank' },
      { from: 'assistant', text: 'It can take an hour.\n\nThen it shows.' },
      { from: 'system', text: 'You asked to talk to a person.' },
      { from: 'system', text: 'Opened at 9 AM.' },
      { from: 'ai', text: 'Source: only this' },
    ]);
  });

  test.each([
    ['nobody asked for a person', 'Participant: Hello'],
    ['the participant said nothing', `Help assistant: Hello\n\n${MARKER}`],
    ['there is nothing', null],
  ])('is an ordinary description when %s', (_when, text) => {
    expect(handoffTranscript(text)).toBeNull();
  });

  test('speaks to whoever asked for a person at once', () => {
    expect(plainDescription(MARKER)).toBe('You asked to talk to a person.');
  });
});

test.each([
  ['support_agent', NOON, null, undefined, true],
  [' provider_staff ', NOON, null, undefined, false],
  [' ', NOON, null, undefined, false],
  ['system', NOON, null, NOON, false],
  ['system', '2026-03-02T04:00:00.001Z', null, NOON, true],
  ['system', null, '2026-03-02T05:00:00.000Z', NOON, true],
  ['system', null, null, NOON, true],
])('a newest message by "%s" at %s, changed %s, read up to %s', (role, at, changed, read, is) => {
  const ticket = {
    latest_public_sender_role: role,
    latest_public_message_at: at,
    updated_at: changed,
  };
  expect(hasSupportReplyToRead(ticket, read)).toBe(is);
});

test('an open case counts as read up to its newest message or change', () => {
  const messages = [{ created_at: 'soon' }, { created_at: '2026-03-02T12:00:00+08:00' }];
  const { messages: read } = supportTicket({ messages });
  expect(supportReadThrough({ updated_at: '2026-03-01', messages: read })).toBe(NOON);
  expect(supportReadThrough({ updated_at: null, messages: null })).toBeNull();
});

test.each([
  ['open', '2026-03-02T04:00:01.000Z', 'open'],
  ['resolved', '2026-03-02T04:00:01.000Z', 'reopenable'],
  ['resolved', NOON, 'finished'],
  ['closed', null, 'finished'],
  ['closed', 'soon', 'finished'],
  ['archived', null, 'open'],
])('a case that is %s, with replies until %s, is %s', (status, reopen_until, kind) => {
  const ticket = supportTicket({ status, reopen_until });
  expect(supportReplyState(ticket, Date.parse(NOON)).kind).toBe(kind);
});

test('a refusal because of the case is told from all other failures', () => {
  const refusal = (status: number, code?: string) =>
    new ApiError(status, code ? { success: false, error: { code } } : null, 'Refused.');
  expect(
    [
      null,
      new TypeError('Network request failed'),
      refusal(422),
      refusal(409),
      refusal(409, 'account_changed'),
    ].map(supportSendFailure),
  ).toEqual([null, 'other', 'other', 'finished', 'account_changed']);
});

test('statuses are worded for whoever is waited for', () => {
  const roles = ['customer', 'provider', 'provider_staff', undefined];
  const as = (status: string) =>
    roles.map((role) => getSupportStatusLabel(supportTicket({ status }).status, role));
  expect(as('waiting_on_customer')).toEqual([
    'Waiting on you',
    'Waiting on customer',
    'Waiting on customer',
    'Waiting on customer',
  ]);
  expect(as('waiting_on_provider')).toEqual([
    'Waiting on Service Provider',
    'Waiting on you',
    'Waiting on you',
    'Waiting on Service Provider',
  ]);
  expect(as('toString')[0]).toBe('toString');
  const { status } = supportTicket({ status: 'waiting_on_customer' });
  expect(['customer', 'provider'].map((role) => ticketTone(status, role))).toEqual([
    'warning',
    'info',
  ]);
});

test('what stands in the thread is in order of time, messages first, unreadable times in their place, what was just sent last', () => {
  const line = (id: string, created_at: string | null) => ({ id, created_at, message: '' });
  const { messages, system_lines } = supportTicket({
    messages: [
      line('2', NOON),
      line('untimed', 'soon'),
      line('1', '2026-03-01'),
      line('3', NOON),
      line('new', null),
    ],
    system_lines: [line('line', NOON), line('last', '2026-03-03')],
  });
  const ids = threadItems({ messages, system_lines }).map(({ entry }) => entry.id);
  expect(ids).toEqual(['1', '2', 'untimed', '3', 'line', 'last', 'new']);
});

test('everybody is named', () => {
  const named = (fields: object) => messageSpeaker({ id: '1', message: '', ...fields });
  expect(named({ sender_role: 'customer' })).toBe('You');
  expect(named({ sender_role: 'agent', sender_first_name: ' Maya ' })).toBe(
    'Maya, Dalvenora Support',
  );
  expect(named({ sender_role: 'assistant' })).toBe('Automated help');
  expect(named({ sender_role: 'agent', kind: 'system' })).toBe('System');
  expect(supportSpeaker('Dalvenora Support')).toBe('Dalvenora Support');
});

test('words about times, bookings and ends', () => {
  // Half past midnight in Manila, the day before in Greenwich.
  const early = '2026-03-01T16:30:00.000Z';
  expect(supportListTime(early, NOON)).toBe('12:30 AM');
  expect(supportListTime('2026-03-01T04:00:00.000Z', NOON)).toBe('Yesterday');
  expect(supportMessageTime(early, NOON)).toBe('Today, 12:30 AM');
  expect([supportListTime('soon'), supportMessageTime(null)]).toEqual(['', '']);
  const booking = { serviceName: ' ', categoryName: 'Cleaning', scheduledAt: 'soon' };
  expect(supportBookingSummary(booking)).toBe('Cleaning');
  expect(supportBookingSummary({ ...booking, scheduledAt: NOON })).toBe('Cleaning · March 2, 2026');
  expect(supportBookingSummary({})).toBeNull();
  expect(supportFinishedLine('resolved', 'Resolved')).toMatch(/^This case is resolved\./);
  expect(supportFinishedLine('open', 'Open')).toMatch(/^This case is no longer open\./);
});

test('a card names the company before the project, and counts its messages', () => {
  const project = { project_id: 'p', project_title: ' ' };
  expect(ticketContext(supportTicket(project))).toBe('Project: Planning project');
  const company = { related_business_account_id: 'c', business_account_name: ' ' };
  expect(ticketContext(supportTicket({ ...project, ...company }))).toBe('Company: Company account');
  expect(ticketFacts(supportTicket({ message_count: 1 }))).toBe(
    'Payment issue · SUP-1042 · 1 message',
  );
  expect(ticketFacts(supportTicket())).toBe('Payment issue · SUP-1042');
});

test('"Message support" leads to a new case only when none can be open', () => {
  const page = (total: number, ...statuses: string[]) => ({
    tickets: statuses.map((status) => supportTicket({ status })),
    total,
    page: 1,
    limit: 20,
  });
  expect(supportRouteFor(page(0))).toBe('/support/chat');
  expect(supportRouteFor(page(2, 'closed', 'resolved'))).toBe('/support/chat');
  expect(supportRouteFor(page(3, 'closed', 'resolved'))).toBe('/support');
  expect(supportRouteFor(page(2, 'closed', 'escalated'))).toBe('/support');
  expect(supportRouteFor(undefined)).toBe('/support');
});

test('a follow-up is about one record, and a company only for its customer', () => {
  const company = 'C0000000-0000-4000-8000-000000000001';
  const booking = 'b0000000-0000-4000-8000-000000000001';
  const known = supportTicket({ project_id: 'odd', related_business_account_id: company });
  const about = { type: 'payment_issue', subject: 'Follow-up to SUP-1042' };
  expect(getSupportFollowUpParams(known, 'customer')).toEqual({
    ...about,
    businessAccountId: company.toLowerCase(),
  });
  expect(getSupportFollowUpParams(known, 'provider')).toEqual(about);
  expect(getSupportFollowUpParams({ ...known, booking_id: booking }, 'customer')).toEqual({
    ...about,
    bookingId: booking,
  });
});
