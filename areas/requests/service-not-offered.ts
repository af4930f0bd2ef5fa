import type { QueryClient } from '@tanstack/react-query';

import { offerChanged } from '@/services/catalogue/catalog.cache';
import { apiErrorInfo } from '@/services/media/media-errors';

const SERVICE_NOT_OFFERED_CODES: ReadonlySet<string | null> = new Set([
  'SERVICE_NOT_OFFERED',
  'SERVICE_NOT_OFFERED_HERE',
]);

export const SERVICE_NOT_OFFERED_MESSAGE =
  'This service is not available right now. Choose another service.';

/** The words for a refused service, and fresh catalogue data for every screen; null for any other failure. */
export function serviceNotOfferedMessage(error: unknown, queryClient: QueryClient): string | null {
  const { code, message } = apiErrorInfo(error);
  if (!SERVICE_NOT_OFFERED_CODES.has(code)) return null;
  void offerChanged(queryClient);
  return message?.trim() ? message : SERVICE_NOT_OFFERED_MESSAGE;
}
