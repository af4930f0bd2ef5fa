import { supportChatRoute } from '@/areas/support/support-route-params';

/** The chat with support for a problem that can't be reported in the app any more. */
export const finishedJobHelp = (bookingId: string) =>
  supportChatRoute({
    bookingId,
    type: 'booking_issue',
    subject: 'A problem with my finished booking',
  });
