import type { Quote } from '@/services/quotes/quote.types';
import { instantOf } from '@/utils/manila-clock';

/** Whether the customer can still answer a quote. */
export function isQuoteLive(
  { status, expiresAt }: Pick<Quote, 'status' | 'expiresAt'>,
  now: number = Date.now(),
): boolean {
  const end = instantOf(expiresAt);
  return status === 'submitted' && end !== null && end > now;
}

/** Whether the customer can write to its Service Provider: on where they have written, or anew while it can be answered. */
export const canMessageAbout = (
  { providerUserId, conversationId }: Pick<Quote, 'providerUserId' | 'conversationId'>,
  isLive: boolean,
  threadsEnabled: boolean,
): boolean => Boolean(providerUserId && (conversationId || (isLive && threadsEnabled)));
