import { useEffect, useEffectEvent, useRef } from 'react';

import { useSocketConnected, useSocketEvent } from '@/hooks/useSocketEvent';
import { REALTIME_EVENTS } from '@/services/realtime/realtime-events';
import { fieldsOf } from '@/utils/records';

/** Calls back for every live event about this booking, and when events begin to come: some may have been missed. */
export function useBookingEvents(bookingId: string, onNews: () => void): void {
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
    if (isConnected && !wasConnected.current && bookingId) catchUp();
    wasConnected.current = isConnected;
  }, [isConnected, bookingId]);
}
