import { randomUUID } from 'node:crypto';

import type {
  SupportStatus,
  SupportSystemLine,
  SupportTicketMessage,
  SupportType,
} from '@/services/support/support-ticket.types';
import { z } from 'zod';

import { SEEDED_ACCOUNTS } from './accounts';
import { idOf } from './ids';
import { DAY_MS, HOUR_MS } from './manila';
import { notFound } from './routes';
import type { Account, World } from './world';

/** How long after its end a reply opens a case again. */
const REOPEN_MS = 7 * DAY_MS;

type Message = Pick<
  SupportTicketMessage,
  'id' | 'message' | 'sender_role' | 'sender_first_name' | 'kind'
> & { created_at: string };
type SystemLine = Pick<SupportSystemLine, 'id' | 'message'> & { created_at: string };

export interface SupportCase {
  id: string;
  accountId: string;
  ticket_number: string;
  subject: string;
  type: SupportType;
  status: SupportStatus;
  /** What the case began with. */
  description: string;
  created_at: string;
  updated_at: string;
  reopen_until: string | null;
  booking_id?: string | null;
  project_id?: string | null;
  project_title?: string | null;
  related_business_account_id?: string | null;
  business_account_name?: string | null;
  messages: Message[];
  system_lines: SystemLine[];
  isRated: boolean;
  /** The ids of the replies that have arrived. */
  requestIds: string[];
}

type NewCase = Pick<SupportCase, 'accountId' | 'subject' | 'type' | 'description'> &
  Partial<SupportCase>;

export const isFinished = ({ status }: SupportCase) => status === 'resolved' || status === 'closed';
const isReopenable = ({ reopen_until }: SupportCase) => Date.parse(reopen_until ?? '') > Date.now();
export const takesReplies = (known: SupportCase) => !isFinished(known) || isReopenable(known);
export const canBeRated = (known: SupportCase) =>
  known.status === 'resolved' && !known.isRated && known.messages.length > 0;

export function openCase(world: World, given: NewCase): SupportCase {
  const now = new Date().toISOString();
  const opened: SupportCase = {
    id: randomUUID(),
    ticket_number: `SUP-${1001 + world.supportCases.size}`,
    status: 'open',
    created_at: now,
    updated_at: now,
    reopen_until: null,
    messages: [],
    system_lines: [],
    isRated: false,
    requestIds: [],
    ...given,
  };
  world.supportCases.set(opened.id, opened);
  return opened;
}

/** The record as its owner gets it; lists come without the words. */
export function shownCase(known: SupportCase, isWhole: boolean) {
  const { accountId: _owner, isRated: _rated, requestIds: _ids, ...fields } = known;
  const { messages, system_lines, description, ...brief } = fields;
  const latest = messages.at(-1);
  return {
    ...brief,
    message_count: String(messages.length),
    latest_public_sender_role: latest?.sender_role ?? null,
    latest_public_message_at: latest?.created_at ?? null,
    can_close_chat: !isFinished(known),
    can_rate: canBeRated(known),
    ...(isWhole ? { description, messages, system_lines } : {}),
  };
}

function told(known: SupportCase, message: string): void {
  const created_at = new Date().toISOString();
  known.system_lines.push({ id: randomUUID(), message, created_at });
  known.updated_at = created_at;
}

/** Sent again with the same id, a reply is the one that is there. */
export function reply(known: SupportCase, author: Account, message: string, requestId?: string) {
  if (requestId && known.requestIds.includes(requestId)) return;
  if (requestId) known.requestIds.push(requestId);
  if (isFinished(known)) {
    known.reopen_until = null;
    told(known, 'You opened this case again.');
  }
  known.status = 'in_progress';
  add(known, { message, sender_role: author.role });
}

function add(known: SupportCase, message: Omit<Message, 'id' | 'created_at'>): void {
  const created_at = new Date().toISOString();
  known.messages.push({ id: randomUUID(), created_at, ...message });
  known.updated_at = created_at;
}

export function finish(
  known: SupportCase,
  status: 'resolved' | 'closed',
  line: string,
  reopenMs = REOPEN_MS,
): void {
  known.status = status;
  known.reopen_until = reopenMs > 0 ? new Date(Date.now() + reopenMs).toISOString() : null;
  told(known, line);
}

/** What a support person does in a case; a test tells it. */
const StaffActSchema = z.object({
  /** Without it, the account's newest case. */
  ticketId: z.string().optional(),
  accountId: z.string().optional(),
  firstName: z.string().default('Maya'),
  message: z.string().optional(),
  status: z
    .enum([
      'open',
      'in_progress',
      'waiting_on_customer',
      'waiting_on_provider',
      'escalated',
      'resolved',
      'closed',
    ])
    .optional(),
  /** How long a finished case can be opened again. */
  reopenMs: z.number().optional(),
});

export function actAsStaff(world: World, body: unknown): SupportCase {
  const act = StaffActSchema.parse(body);
  const known = act.ticketId
    ? world.supportCases.get(act.ticketId)
    : casesOf(world, act.accountId ?? SEEDED_ACCOUNTS.customer.id)[0];
  if (!known) throw notFound('Support request');
  const { accountId, id: ticketId } = known;
  if (act.message) {
    add(known, {
      message: act.message,
      sender_role: 'support_agent',
      sender_first_name: act.firstName,
    });
    const isCustomer = world.accounts.get(accountId)?.role === 'customer';
    known.status = isCustomer ? 'waiting_on_customer' : 'waiting_on_provider';
  }
  if (act.status === 'resolved' || act.status === 'closed')
    finish(known, act.status, `${act.firstName} marked this case as ${act.status}.`, act.reopenMs);
  else if (act.status) known.status = act.status;

  world.emit(accountId, 'support:message', { ticketId });
  if (act.message)
    world.notify(accountId, 'support_update', 'Dalvenora Support replied', act.message, {
      ticketId,
    });
  return known;
}

/** The latest first. */
export const casesOf = (world: World, accountId: string): SupportCase[] =>
  [...world.supportCases.values()]
    .filter((known) => known.accountId === accountId)
    .sort((a, b) => b.updated_at.localeCompare(a.updated_at));

const ago = (hours: number) => new Date(Date.now() - hours * HOUR_MS).toISOString();

const said = (hoursAgo: number, sender_role: string, message: string, name?: string): Message => ({
  id: idOf('support message', message),
  message,
  created_at: ago(hoursAgo),
  sender_role,
  sender_first_name: name ?? null,
});

const TRANSCRIPT = `Participant: I paid for my aircon cleaning with GCash, but the booking still says that I have to pay.

Help assistant: A payment through GCash can take a few minutes.

Pull the booking down to read it again. If it still asks for the payment, do not pay twice.
Source: Paying for a booking

Participant: It has been an hour.

The participant asked to talk to a person.`;

/** A case in every state for the seeded customer, with older ones behind them, and some for those who work. */
export function seedSupportCases(world: World): void {
  const { customer, provider, staff } = SEEDED_ACCOUNTS;
  const aircon = idOf('booking', 'aircon');
  const seed = (key: string, hoursAgo: number, given: NewCase) =>
    openCase(world, {
      id: idOf('support case', key),
      created_at: ago(hoursAgo),
      updated_at: given.messages?.at(-1)?.created_at ?? ago(hoursAgo),
      ...given,
    });

  const old = ['Where is my receipt?', 'Changing my e-mail address', 'A question about cleaning'];
  for (let number = 18; number > 0; number -= 1) {
    seed(`old ${number}`, number * 24 * 30, {
      accountId: customer.id,
      subject: old[number % old.length]!,
      type: number % 2 ? 'general_inquiry' : 'account_issue',
      status: 'closed',
      description: 'Please help me with this.',
    });
  }
  seed('closed', 24 * 20, {
    accountId: customer.id,
    subject: 'The Service Provider did not come',
    type: 'provider_no_show',
    status: 'closed',
    description: 'Nobody came on Tuesday morning, and nobody answered my messages.',
    messages: [
      said(24 * 20 - 2, 'support_agent', 'We are sorry. The whole amount is refunded.', 'Paolo'),
      said(24 * 20 - 3, 'customer', 'Thank you, I see it in my wallet.'),
    ],
  });
  seed('resolved', 24 * 3, {
    accountId: customer.id,
    subject: 'The app closes when I add a photo',
    type: 'app_bug',
    status: 'resolved',
    reopen_until: new Date(Date.now() + 4 * DAY_MS).toISOString(),
    description: 'It closes each time that I choose a photo for my request.',
    messages: [
      said(24 * 3 - 1, 'support_agent', 'Please install the update of this morning.', 'Maya'),
      said(24 * 3 - 4, 'customer', 'It works now.'),
    ],
    system_lines: [
      { id: idOf('line'), message: 'Maya marked this case as resolved.', created_at: ago(60) },
    ],
  });
  seed('company', 30, {
    accountId: customer.id,
    subject:
      'A contract for the cleaning of three offices and the shared kitchen on the ground floor',
    type: 'general_inquiry',
    status: 'escalated',
    description: 'We would like one invoice for all three offices.',
    related_business_account_id: idOf('business', 'catering'),
    business_account_name: 'Ramos Catering Services',
  });
  seed('project', 5, {
    accountId: customer.id,
    subject: 'Help with my kitchen',
    type: 'general_inquiry',
    description: 'In which order should I book the plumber and the electrician?',
    project_id: idOf('project', 'kitchen'),
    project_title: 'New kitchen',
  });
  seed('payment', 2, {
    accountId: customer.id,
    subject: 'My payment does not show',
    type: 'payment_issue',
    status: 'waiting_on_customer',
    description: TRANSCRIPT,
    booking_id: aircon,
    messages: [
      said(1.5, 'support_agent', 'Good day, Liza! I am looking into your payment.', 'Maya'),
      said(1.4, 'customer', 'Thank you. I can send the receipt if you need it.'),
      said(
        0.5,
        'support_agent',
        'Yes, please. The reference number on it is enough: it has 13 digits.',
        'Maya',
      ),
    ],
    system_lines: [
      {
        id: idOf('line', 'joined'),
        message: 'Maya joined the conversation.',
        created_at: ago(1.6),
      },
    ],
  });

  seed('job', 8, {
    accountId: provider.id,
    subject: 'Customer not home',
    type: 'booking_issue',
    status: 'waiting_on_provider',
    description: 'I am at the gate and nobody opens.',
    booking_id: aircon,
    messages: [said(7, 'support_agent', 'We have called her. Could you wait a little?', 'Paolo')],
  });
  seed('staff', 20, {
    accountId: staff.id,
    subject: 'I cannot see my jobs',
    type: 'app_bug',
    status: 'in_progress',
    description: 'My list is empty since this morning.',
    messages: [said(19, 'support_agent', 'We answered your question in this thread.', 'Maya')],
  });
}
