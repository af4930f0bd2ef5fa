import { supportChatRoute } from '@/areas/support/support-route-params';
import { buildRoute, Routes } from '@/constants/routes';

/** The Service Provider's page of a job; without one, all jobs. */
export const providerJobRoute = (id: string): string =>
  id ? buildRoute(Routes.PROVIDER.JOB_DETAIL, { id }) : Routes.PROVIDER_TABS.JOBS;

/** The chat with support about a job; the subject stands in its message field. */
export const jobHelpRoute = (bookingId: string, subject: string) =>
  supportChatRoute({ bookingId, type: 'booking_issue', subject });

/** A team member's page of a job; without one, all that they were given. */
export const staffJobRoute = (id: string): string =>
  id ? buildRoute(Routes.STAFF.JOB_DETAIL, { id }) : Routes.STAFF.JOBS;
