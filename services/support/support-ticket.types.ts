/** Support cases as the service sends them. Times are ISO texts. */
import { z } from 'zod';

import {
  flag,
  givenText,
  givenWord,
  id,
  lazy,
  list,
  record,
  text,
  word,
  type RecordOf,
} from '@/utils/record-fields';

export type SupportType =
  | 'booking_issue'
  | 'payment_issue'
  | 'provider_no_show'
  | 'app_bug'
  | 'account_issue'
  | 'general_inquiry';

export type SupportStatus =
  | 'open'
  | 'in_progress'
  | 'waiting_on_customer'
  | 'waiting_on_provider'
  | 'escalated'
  | 'resolved'
  | 'closed';

const messageRecord = lazy(() =>
  record({
    id: id(),
    message: givenText(),
    created_at: text(),
    /** "customer", "provider" and "provider_staff" are the user's side, any other role is the service's. */
    sender_role: text(),
    /** Of the support person. */
    sender_first_name: text(),
    /** Any other word: an ordinary message. */
    kind: word<'system' | 'assistant'>(),
  }),
);
export type SupportTicketMessage = RecordOf<typeof messageRecord>;

const systemLineRecord = lazy(() => record({ id: id(), message: givenText(), created_at: text() }));
export type SupportSystemLine = RecordOf<typeof systemLineRecord>;

/** The digits that a number, or a text, begins with. */
const count = lazy(() =>
  z.preprocess((value) => parseInt(String(value), 10), z.number().min(0)).catch(0),
);

export const supportTicketRecord = lazy(() =>
  record({
    id: id(),
    /** The reference that people read out. */
    ticket_number: givenText(),
    subject: givenText(),
    type: givenWord<SupportType>(),
    status: givenWord<SupportStatus>(),
    created_at: text(),
    updated_at: text(),
    message_count: count(),
    /** Who wrote the newest message that the user can see, and when. */
    latest_public_sender_role: text(),
    latest_public_message_at: text(),
    /** Until then a reply reopens a finished case. */
    reopen_until: text(),
    booking_id: text(),
    project_id: text(),
    project_title: text(),
    related_business_account_id: text(),
    business_account_name: text(),
    can_close_chat: flag(),
    can_rate: flag(),
    // Lists come without the rest.
    /** What the case began with; after a talk with the help assistant, what was said there. */
    description: text(),
    messages: list(messageRecord()),
    system_lines: list(systemLineRecord()),
  }),
);
/** What one user and the support team write to each other about one matter. */
export type SupportTicket = RecordOf<typeof supportTicketRecord>;
