/** What the query cache holds of the help assistant. */
import { queryOptions } from '@tanstack/react-query';

import { getSupportAvailability, getSupportTopics } from '@/services/support/support-chat.service';
import type { HelpAudience } from '@/services/support/support-chat.types';
import { MINUTE_MS } from '@/utils/manila-clock';

export const supportAvailabilityQuery = (viewerId: string | null, audience: HelpAudience) =>
  queryOptions({
    queryKey: ['support', 'availability', viewerId, audience],
    queryFn: () => getSupportAvailability(audience),
    enabled: viewerId !== null,
    staleTime: MINUTE_MS / 2,
    refetchInterval: MINUTE_MS,
    retry: false,
  });

export const supportTopicsQuery = (viewerId: string | null, audience: HelpAudience) =>
  queryOptions({
    queryKey: ['support', 'topics', viewerId, audience],
    queryFn: () => getSupportTopics(audience),
    staleTime: 5 * MINUTE_MS,
    retry: false,
  });
