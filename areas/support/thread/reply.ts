import { isSupportSender, supportReadThrough } from '@/areas/support/support-thread';
import { closePress, sendOrFind } from '@/services/http/send-or-find';
import {
  addTicketMessage,
  getMyTicket,
  type SupportTicket,
} from '@/services/support/support-ticket.service';
import { uuidV4 } from '@/utils/uuid-v4';

/** A reply that is to be sent. Words and id stay the same for every try. */
export type Reply = {
  message: string;
  requestId: string;
  /** How often the case held the same words from the user's side before. */
  heldBefore: number;
};

/** The service doesn't say which reply belongs to which id: its words tell. */
const countIn = ({ messages }: SupportTicket, words: string): number =>
  (messages ?? []).filter(
    ({ message, sender_role }) => !isSupportSender(sender_role) && message.trim() === words,
  ).length;

export const newReply = (ticket: SupportTicket, message: string): Reply => ({
  message,
  requestId: uuidV4(),
  heldBefore: countIn(ticket, message),
});

export const holdsReply = (ticket: SupportTicket, { message, heldBefore }: Reply): boolean =>
  countIn(ticket, message) > heldBefore;

const pressOf = ({ requestId }: Reply) => `support reply ${requestId}`;

export async function sendReply(ticketId: string, reply: Reply): Promise<void> {
  await sendOrFind({
    what: pressOf(reply),
    send: () => addTicketMessage(ticketId, reply.message, reply.requestId),
    find: async () => holdsReply(await getMyTicket(ticketId), reply),
  });
}

/** Nobody tries it again. */
export const dropReply = (reply: Reply): void => closePress(pressOf(reply));

/** Its time is the service's latest one: a phone's wrong clock would mark answers as read that are yet to come. */
export const withReply = (ticket: SupportTicket, reply: Reply, role: string): SupportTicket =>
  holdsReply(ticket, reply)
    ? ticket
    : {
        ...ticket,
        messages: [
          ...(ticket.messages ?? []),
          {
            id: reply.requestId,
            message: reply.message,
            created_at: supportReadThrough(ticket),
            sender_role: role,
          },
        ],
      };
