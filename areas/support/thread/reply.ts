import { isSupportSender } from '@/areas/support/support-thread';
import { sendUnderId, sendOrCheck } from '@/services/http/send-once';
import { addTicketMessage, getMyTicket } from '@/services/support/support-ticket.service';
import type { SupportTicket } from '@/services/support/support-ticket.types';
import { uuidV4 } from '@/utils/uuid-v4';

/** A reply that is to be sent. Words and id stay the same for every try. */
export type Reply = {
  message: string;
  requestId: string;
  /** How often the case held the same words from the user's side before. */
  alikeBefore: number;
};

/** The service doesn't say which reply belongs to which id: its words tell. */
const countIn = ({ messages }: SupportTicket, words: string): number =>
  (messages ?? []).filter(
    ({ message, sender_role }) => !isSupportSender(sender_role) && message.trim() === words,
  ).length;

export const newReply = (ticket: SupportTicket, message: string): Reply => ({
  message,
  requestId: uuidV4(),
  alikeBefore: countIn(ticket, message),
});

export const holdsReply = (ticket: SupportTicket, { message, alikeBefore }: Reply): boolean =>
  countIn(ticket, message) > alikeBefore;

export const sendReply = (ticketId: string, reply: Reply): Promise<unknown> =>
  sendOrCheck(
    () => sendUnderId(() => addTicketMessage(ticketId, reply.message, reply.requestId)),
    async () => holdsReply(await getMyTicket(ticketId), reply),
  );

/** Until the case is read again it has no time: a phone's wrong clock would mark answers as read that are yet to come. */
export const withReply = (ticket: SupportTicket, reply: Reply, role: string): SupportTicket =>
  holdsReply(ticket, reply)
    ? ticket
    : {
        ...ticket,
        messages: [
          ...(ticket.messages ?? []),
          { id: reply.requestId, message: reply.message, created_at: null, sender_role: role },
        ],
      };
