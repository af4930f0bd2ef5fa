import { Routes } from '@/constants/routes';
import { formatBookingRef } from '@/utils/manila-date';

/** The chat with support in which a customer asks about paying for a booking. */
export const paymentHelpChat = (bookingId: string, createdAt?: string | null) => ({
  pathname: Routes.SUPPORT.CHAT,
  params: {
    bookingId,
    type: 'payment_issue',
    subject: `Help paying for booking ${formatBookingRef(bookingId, createdAt)}`,
  },
});
