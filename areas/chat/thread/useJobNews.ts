import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent } from 'react';

import { useBookingEvents } from '@/areas/job-state/useBookingEvents';
import { chatJobChanged } from '@/services/chat/chat.cache';
import type { Conversation } from '@/services/chat/chat.types';

/** A request may become a booking while its chat is open. `latest` came with the messages, also where no event does. */
export function useJobNews({ bookingId, stage }: Conversation, latest: Conversation | null): void {
  const queryClient = useQueryClient();
  const readAgain = () => void chatJobChanged(queryClient, bookingId);
  useBookingEvents(bookingId, readAgain);

  const latestStage = latest?.stage;
  const compare = useEffectEvent(() => {
    if (latestStage && latestStage !== stage) readAgain();
  });
  useEffect(() => compare(), [latestStage]);
}
