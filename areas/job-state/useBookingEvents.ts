import { useEffect, useEffectEvent, useRef } from 'react';

import { useSocketConnected, useSocketEvent } from '@/hooks/useSocketEvent';
import { REALTIME_EVENTS } from '@/services/realtime/realtime-events';
import { fieldsOf, isFilled } from '@/utils/records';

/** Calls back for every live event about a booking, with null where it names none; without a call it listens to nothing. */
export function useAnyBookingEvent(onNews: ((bookingId: string | null) => void) | null): void {
  const listen = (payload: unknown) => {
    const { bookingId } = fieldsOf(payload);
    onNews?.(isFilled(bookingId) ? bookingId : null);
  };
  const when = (event: string) => (onNews ? event : null);
  useSocketEvent(when(REALTIME_EVENTS.REQUEST_UPDATED), listen);
  useSocketEvent(when(REALTIME_EVENTS.QUOTE_RECEIVED), listen);
  useSocketEvent(when(REALTIME_EVENTS.QUOTE_UPDATED), listen);
  useSocketEvent(when(REALTIME_EVENTS.NOTIFICATION_NEW), (payload) => {
    const data = fieldsOf(fieldsOf(payload).data);
    if (isFilled(data.bookingId)) listen(data); // most notices are about something else
  });
}

/** Calls back for every live event about this booking, and when events begin to come: some may have been missed. */
export function useBookingEvents(bookingId: string, onNews: () => void): void {
  useAnyBookingEvent(
    bookingId
      ? (id) => {
          if (id === null || id === bookingId) onNews();
        }
      : null,
  );

  const catchUp = useEffectEvent(onNews);
  const isConnected = useSocketConnected();
  const wasConnected = useRef(isConnected);
  useEffect(() => {
    if (isConnected && !wasConnected.current && bookingId) catchUp();
    wasConnected.current = isConnected;
  }, [isConnected, bookingId]);
}
