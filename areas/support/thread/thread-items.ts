import { isSupportSender, supportSpeaker } from '@/areas/support/support-thread';
import type {
  SupportSystemLine,
  SupportTicket,
  SupportTicketMessage,
} from '@/services/support/support-ticket.service';
import { instantOf } from '@/utils/manila-clock';

export type ThreadItem =
  { system: false; entry: SupportTicketMessage } | { system: true; entry: SupportSystemLine };

/**
 * What was written in a case and what became of it, in one line of time. Something without a time stays behind what the
 * service sent before it.
 */
export function threadItems({
  messages,
  system_lines,
}: Pick<SupportTicket, 'messages' | 'system_lines'>): ThreadItem[] {
  const timed = (items: ThreadItem[]) => {
    let latest = -Infinity;
    return items.map((item) => {
      latest = instantOf(item.entry.created_at) ?? latest;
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
