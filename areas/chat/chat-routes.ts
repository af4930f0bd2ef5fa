import { buildRoute, Routes } from '@/constants/routes';

/** A request can have a chat with each Service Provider who quotes: the user id names the one that is meant. */
export function customerChatRoute(bookingId: string, providerUserId?: string | null): string {
  const chat = buildRoute(Routes.CUSTOMER.CHAT, { id: bookingId });
  return providerUserId ? `${chat}?provider=${encodeURIComponent(providerUserId)}` : chat;
}

export const providerChatRoute = (bookingId: string): string =>
  buildRoute(Routes.PROVIDER.CHAT, { id: bookingId });
