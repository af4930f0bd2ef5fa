import { isSupportSender, supportSpeaker } from '@/areas/support/support-thread';
import type {
  SupportSystemLine,
  SupportTicket,
  SupportTicketMessage,
} from '@/services/support/support-ticket.types';
import { instantOf } from '@/utils/manila-clock';

export type ThreadItem =
  { system: false; entry: SupportTicketMessage } | { system: true; entry: SupportSystemLine };

/**
 * What was written in a case and what became of it, in one line of time. A reply that was just sent has no time yet and
 * stands at the end; something whose time can't be read stays behind what the service sent before it.
 */
export function threadItems({
  messages,
  system_lines,
}: Pick<SupportTicket, 'messages' | 'system_lines'>): ThreadItem[] {
  const timed = (items: ThreadItem[]) => {
    let latest = -Infinity;
    return items.map((item) => {
      const { created_at } = item.entry;
      latest = created_at ? (instantOf(created_at) ?? latest) : Infinity;
      return { item, at: latest };
    });
  };
  return [
    ...timed((messages ?? []).map((entry) => ({ system: false, entry }))),
    ...timed((system_lines ?? []).map((entry) => ({ system: true, entry }))),
  ]
    .sort((a, b) => (a.at === b.at ? 0 : a.at - b.at))
    .map(({ item }) => item);
}

export function messageSpeaker({
  kind,
  sender_role,
  sender_first_name,
}: SupportTicketMessage): string {
  if (kind === 'system' || sender_role === 'system') return 'System';
  if (kind === 'assistant' || sender_role === 'assistant') return 'Automated help';
  return isSupportSender(sender_role) ? supportSpeaker(sender_first_name) : 'You';
}
