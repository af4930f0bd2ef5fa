import { useEffect, useEffectEvent, useState } from 'react';

import { notifiedCount } from '@/areas/requests/request-status/stage';
import type { RequestStatus } from '@/services/requests/job-request.types';
import { instantOf, MINUTE_MS } from '@/utils/manila-clock';
import { LONGEST_TIMER_MS } from '@/utils/time-limit';

/** The service invites people right after the request arrives: the first look is often too early. */
const EARLY_LOOKS_MS = [3_000, 7_000];
const EARLY_UNTIL_MS = 2 * MINUTE_MS;

const STILL_LOOKING_MARGIN_MS = 5_000;
const STILL_LOOKING_LEAST_MS = 1_000;

/** Looks again at the moments when the service changes a request without saying so. */
export function useTimelyRefresh(status: RequestStatus | undefined, refresh: () => void): void {
  const refreshNow = useEffectEvent(refresh);
  const [earlyLooks, setEarlyLooks] = useState(0);
  const isSearching =
    !status?.stillLooking && (status?.stage === 'waiting' || status?.stage === 'reopened');

  useEffect(() => {
    const openedAt = instantOf(status?.roundOpenedAt);
    const patience = status?.stillLookingAfterMinutes;
    if (!isSearching || openedAt === null || typeof patience !== 'number') return;
    const dueIn = openedAt + patience * MINUTE_MS - Date.now() + STILL_LOOKING_MARGIN_MS;
    const delay = Math.min(Math.max(STILL_LOOKING_LEAST_MS, dueIn), LONGEST_TIMER_MS);
    const timer = setTimeout(() => refreshNow(), delay);
    return () => clearTimeout(timer);
  }, [status, isSearching]);

  useEffect(() => {
    const openedAt = instantOf(status?.roundOpenedAt);
    const delay = EARLY_LOOKS_MS[earlyLooks];
    if (!status || !isSearching || openedAt === null || delay === undefined) return;
    if (notifiedCount(status) > 0 || Date.now() - openedAt > EARLY_UNTIL_MS) return;
    const timer = setTimeout(() => {
      setEarlyLooks(earlyLooks + 1);
      refreshNow();
    }, delay);
    return () => clearTimeout(timer);
  }, [status, isSearching, earlyLooks]);
}
