import { useEffect, useState } from 'react';

import { supportReplyState } from '@/areas/support/support-thread';
import type { SupportTicket } from '@/services/support/support-ticket.types';
import { instantOf } from '@/utils/manila-clock';
import { LONGEST_TIMER_MS } from '@/utils/time-limit';

/** Whether the case takes a reply now. It changes by itself at the moment when the time for reopening is over. */
export function useReplyState(ticket: Pick<SupportTicket, 'status' | 'reopen_until'>) {
  const [now, setNow] = useState(Date.now);
  const lookAgain = () => setNow(Date.now());
  const state = supportReplyState(ticket, now);
  const endsAt = state.kind === 'reopenable' ? instantOf(state.until) : null;

  useEffect(() => {
    if (endsAt === null) return undefined;
    // A wait that is cut short begins anew with what is left of it.
    const left = Math.min(Math.max(0, endsAt - Date.now()), LONGEST_TIMER_MS);
    const timer = setTimeout(() => setNow(Date.now()), left);
    return () => clearTimeout(timer);
  }, [endsAt, now]);

  return { state, lookAgain };
}
