import { isSupportCaseFinished } from '@/areas/support/support-thread';
import type { StatusTone } from '@/components/theme/tokens';
import {
  getSupportStatusLabel,
  getSupportTypeLabel,
} from '@/services/support/support-ticket.service';
import type { SupportTicket } from '@/services/support/support-ticket.types';
import { counted } from '@/utils/duration-format';

export function ticketTone(
  status: SupportTicket['status'],
  role: string | null | undefined,
): StatusTone {
  if (isSupportCaseFinished(status)) return 'neutral';
  if (status === 'escalated') return 'danger';
  return getSupportStatusLabel(status, role) === 'Waiting on you' ? 'warning' : 'info';
}

/** "Company: Ramos Catering", or the planning project; a company goes first. */
export function ticketContext(ticket: SupportTicket): string | null {
  if (ticket.related_business_account_id) {
    const name = ticket.business_account_name?.trim();
    return `Company: ${name || 'Company account'}`;
  }
  if (!ticket.project_id) return null;
  return `Project: ${ticket.project_title?.trim() || 'Planning project'}`;
}

/** "Payment issue · SUP-1042 · 3 messages" */
export function ticketFacts({ type, ticket_number, message_count }: SupportTicket): string {
  const messages = message_count > 0 && counted(message_count, 'message');
  return [getSupportTypeLabel(type), ticket_number, messages].filter(Boolean).join(' · ');
}
