import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { notifiedCount } from '@/components/request-status/stage';
import { REALTIME_EVENTS } from '@/constants/realtime-events';
import { useSocketConnected, useSocketEvent } from '@/hooks/useSocketEvent';
import { fieldsOf } from '@/services/service-answer';
import type { RequestStatus } from '@/services/job-request.types';
import { instantOf } from '@/utils/manila-clock';

const MINUTE_MS = 60_000;
const LONGEST_TIMER_MS = 2 ** 31 - 1;

/** The service invites people right after the request arrives: the first look is often too early. */
const EARLY_LOOKS_MS = [3_000, 7_000];
const EARLY_UNTIL_MS = 2 * MINUTE_MS;

const STILL_LOOKING_MARGIN_MS = 5_000;
const STILL_LOOKING_LEAST_MS = 1_000;

/** Calls back for every live event about this request, and when events begin to come: some may have been missed. */
export function useRequestEvents(bookingId: string, onNews: () => void): void {
  const listen = (payload: unknown) => {
    if (fieldsOf(payload).bookingId === bookingId) onNews();
  };
  const when = (event: string) => (bookingId ? event : null);
  useSocketEvent(when(REALTIME_EVENTS.REQUEST_UPDATED), listen);
  useSocketEvent(when(REALTIME_EVENTS.QUOTE_RECEIVED), listen);
  useSocketEvent(when(REALTIME_EVENTS.QUOTE_UPDATED), listen);
  useSocketEvent(when(REALTIME_EVENTS.NOTIFICATION_NEW), (payload) =>
    listen(fieldsOf(payload).data),
  );

  const catchUp = useEffectEvent(onNews);
  const isConnected = useSocketConnected();
  const wasConnected = useRef(isConnected);
  useEffect(() => {
    if (isConnected && !wasConnected.current) catchUp();
    wasConnected.current = isConnected;
  }, [isConnected]);
}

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
