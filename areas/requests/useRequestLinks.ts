import { useRouter } from 'expo-router';

import { customerChatRoute } from '@/areas/chat/chat-routes';
import { buildRoute, customerBookingRoute, Routes } from '@/constants/routes';

/** The ways from a request to the people on it and to its details. */
export function useRequestLinks(bookingId: string) {
  const router = useRouter();
  return {
    toQuote: (quoteId: string) =>
      router.push({ pathname: Routes.CUSTOMER.BOOKING_QUOTES, params: { bookingId, quoteId } }),
    /** With the request, so that the profile can offer its quote. */
    toProfile: (providerId: string, quoteId?: string) => {
      const profile = buildRoute(Routes.CUSTOMER.PROVIDER_PROFILE, { id: providerId });
      const quote = quoteId ? `&quoteId=${encodeURIComponent(quoteId)}` : '';
      router.push(`${profile}?bookingId=${encodeURIComponent(bookingId)}${quote}`);
    },
    toChat: (providerUserId: string | null | undefined) =>
      router.push(customerChatRoute(bookingId, providerUserId)),
    toDetails: () => router.push(customerBookingRoute(bookingId)),
  };
}
