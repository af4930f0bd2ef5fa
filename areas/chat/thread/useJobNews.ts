import { useQueryClient } from '@tanstack/react-query';
import { useEffect, useEffectEvent } from 'react';

import { chatJobHeardOf } from '@/services/chat/chat.cache';
import type { Conversation } from '@/services/chat/chat.types';

/** A request may become a booking while its chat is open. `latest` came with the messages, where no live event does. */
export function useJobNews({ bookingId, stage }: Conversation, latest: Conversation | null): void {
  const queryClient = useQueryClient();
  const latestStage = latest?.stage;
  const compare = useEffectEvent(() => {
    if (latestStage && latestStage !== stage) chatJobHeardOf(queryClient, bookingId);
  });
  useEffect(() => compare(), [latestStage]);
}
