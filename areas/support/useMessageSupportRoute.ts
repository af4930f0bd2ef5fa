import { useQuery } from '@tanstack/react-query';

import { isSupportCaseFinished } from '@/areas/support/support-thread';
import { Routes } from '@/constants/routes';
import { openTicketsQuery } from '@/services/support/support.cache';
import type { SupportTicketPage } from '@/services/support/support-ticket.service';

/** Where "Message support" leads: to the person's cases while one of them is open, or may be, else to a new one. */
export function useMessageSupportRoute(enabled = true) {
  const { data } = useQuery({ ...openTicketsQuery, enabled });
  return supportRouteFor(enabled ? data : undefined);
}

export function supportRouteFor(page: SupportTicketPage | null | undefined) {
  const hasNoneOpen =
    page &&
    page.total <= page.tickets.length &&
    page.tickets.every(({ status }) => isSupportCaseFinished(status));
  return hasNoneOpen ? Routes.SUPPORT.CHAT : Routes.SUPPORT.INBOX;
}
