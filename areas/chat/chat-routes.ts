import { buildRoute, Routes, withQuery } from '@/constants/routes';

/** A request can have a chat with each Service Provider who quotes: the user id names the one that is meant. */
export const customerChatRoute = (bookingId: string, providerUserId?: string | null): string =>
  withQuery(buildRoute(Routes.CUSTOMER.CHAT, { id: bookingId }), 'provider', providerUserId);

export const providerChatRoute = (bookingId: string): string =>
  buildRoute(Routes.PROVIDER.CHAT, { id: bookingId });
