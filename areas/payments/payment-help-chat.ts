import { supportChatRoute } from '@/areas/support/support-route-params';
import { formatBookingRef } from '@/utils/manila-date';

/** The chat with support in which a customer asks about paying for a booking. */
export const paymentHelpChat = (bookingId: string, createdAt?: string | null) =>
  supportChatRoute({
    bookingId,
    type: 'payment_issue',
    subject: `Help paying for booking ${formatBookingRef(bookingId, createdAt)}`,
  });
