import { useQuery, useQueryClient } from '@tanstack/react-query';
import { useEffect } from 'react';

import { supportReadThrough } from '@/areas/support/support-thread';
import { useKeptRead } from '@/areas/support/useKeptRead';
import { useSupportNews } from '@/areas/support/useSupportNews';
import { useAppActive } from '@/hooks/usePollWhileFocused';
import { useScreenFocused } from '@/hooks/useScreenFocused';
import { useSteadyRead } from '@/hooks/useSteadyRead';
import { onSocketStatus } from '@/services/realtime/socket.service';
import { useAuthStore } from '@/services/session/auth.store';
import { useSupportReadStore } from '@/services/support/support-read.store';
import { supportTicketHeardOf, supportTicketQuery } from '@/services/support/support.cache';

/** A support case that is kept up to date, and counts as read as far as somebody has it before their eyes. */
export function useSupportCase(ticketId: string) {
  const queryClient = useQueryClient();
  const userId = useAuthStore(({ user }) => user?.id);
  const query = useSteadyRead(useQuery(supportTicketQuery(ticketId, userId)));
  const { kept: ticket, ...read } = useKeptRead(query);

  useSupportNews((writtenIn) => {
    if (writtenIn === ticketId) supportTicketHeardOf(queryClient, ticketId);
  });
  // Without the connection, news have passed by.
  useEffect(
    () =>
      onSocketStatus((isConnected) => {
        if (isConnected) supportTicketHeardOf(queryClient, ticketId);
      }),
    [queryClient, ticketId],
  );

  const isFocused = useScreenFocused();
  const isActive = useAppActive();
  const isSeen = isFocused && isActive;
  const readThrough = ticket ? supportReadThrough(ticket) : null;
  const markRead = useSupportReadStore((store) => store.markRead);
  useEffect(() => {
    if (isSeen && userId && readThrough) markRead(userId, ticketId, readThrough);
  }, [isSeen, userId, ticketId, readThrough, markRead]);

  return { ticket, readAt: query.dataUpdatedAt, read };
}
