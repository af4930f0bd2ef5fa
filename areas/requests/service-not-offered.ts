import type { QueryClient } from '@tanstack/react-query';

import { apiErrorInfo } from '@/services/media/media-errors';

export const SERVICE_NOT_OFFERED_CODES = [
  'SERVICE_NOT_OFFERED',
  'SERVICE_NOT_OFFERED_HERE',
] as const;

export const SERVICE_NOT_OFFERED_MESSAGE =
  'This service is not available right now. Choose another service.';

/** What told the customer that the service could be asked for. */
const MISLEADING_KEYS = [['categories'], ['subcategories'], ['closed-here']];

export function isServiceNotOffered(error: unknown): boolean {
  const { code } = apiErrorInfo(error);
  return SERVICE_NOT_OFFERED_CODES.some((known) => known === code);
}

/** The words for a refused service, and fresh catalogue data for every screen; null for any other failure. */
export function serviceNotOfferedMessage(error: unknown, queryClient: QueryClient): string | null {
  if (!isServiceNotOffered(error)) return null;
  for (const queryKey of MISLEADING_KEYS) void queryClient.invalidateQueries({ queryKey });
  const { message } = apiErrorInfo(error);
  return message?.trim() ? message : SERVICE_NOT_OFFERED_MESSAGE;
}
