import type { SupportTicket } from '@/services/support/support-ticket.types';
import type { fakeService, ServiceAnswer } from '@/tests/support/fake-service';

export const CASE_ID = '6f4a1924-ecb9-46e2-ab34-25315ca8b2b2';
export const REPLIES = '/api/v1/support-tickets/:id/messages';
export const CASE = '/api/v1/support-tickets/mine/:id';
export const CASES = '/api/v1/support-tickets/mine';

export const supportTicket = (fields: Record<string, unknown> = {}) =>
  ({
    id: CASE_ID,
    ticket_number: 'SUP-1042',
    subject: 'My payment does not show',
    type: 'payment_issue',
    status: 'open',
    description: 'I have paid with GCash.',
    created_at: '2026-03-02T01:00:00.000Z',
    updated_at: '2026-03-02T01:00:00.000Z',
    message_count: 0,
    messages: [],
    ...fields,
  }) as unknown as SupportTicket;

type Stored = { message: string; requestId: string };

/** A case as the service keeps it: a reply that comes twice with one id is stored once. */
export function caseOnService(
  service: ReturnType<typeof fakeService>,
  fields: Record<string, unknown> = {},
) {
  const ticket: Record<string, unknown> = { ...supportTicket(fields) };
  const replies: Stored[] = [];
  const say = (message: string, sender_role: string) => {
    const messages = ticket.messages as unknown[];
    const created_at = new Date().toISOString();
    const id = `m${messages.length}`;
    ticket.messages = [...messages, { id, message, sender_role, created_at }];
    ticket.updated_at = created_at;
  };
  const store = (body: unknown): ServiceAnswer => {
    const sent = body as Stored;
    if (!replies.some(({ requestId }) => requestId === sent.requestId)) {
      replies.push(sent);
      say(sent.message, 'customer');
    }
    return { data: {} };
  };
  const answers = () => service.on('GET', CASE, () => ({ data: structuredClone(ticket) }));
  answers();
  service.on('POST', REPLIES, ({ body }) => store(body));
  service.on('GET', CASES, { data: [] });
  return { ticket, replies, say, store, answers };
}
