import { Routes } from '@/constants/routes';

/** The chat with support for a problem that can't be reported in the app any more. */
export const finishedJobHelp = (bookingId: string) => ({
  pathname: Routes.SUPPORT.CHAT,
  params: { bookingId, type: 'booking_issue', subject: 'A problem with my finished booking' },
});
