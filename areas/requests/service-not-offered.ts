import type { QueryClient } from '@tanstack/react-query';

import { offerChanged } from '@/services/catalogue/catalog.cache';
import { apiErrorInfo } from '@/services/media/media-errors';

const SERVICE_NOT_OFFERED_CODES = ['SERVICE_NOT_OFFERED', 'SERVICE_NOT_OFFERED_HERE'] as const;

export const SERVICE_NOT_OFFERED_MESSAGE =
  'This service is not available right now. Choose another service.';

function isServiceNotOffered(error: unknown): boolean {
  const { code } = apiErrorInfo(error);
  return SERVICE_NOT_OFFERED_CODES.some((known) => known === code);
}

/** The words for a refused service, and fresh catalogue data for every screen; null for any other failure. */
export function serviceNotOfferedMessage(error: unknown, queryClient: QueryClient): string | null {
  if (!isServiceNotOffered(error)) return null;
  void offerChanged(queryClient);
  const { message } = apiErrorInfo(error);
  return message?.trim() ? message : SERVICE_NOT_OFFERED_MESSAGE;
}
