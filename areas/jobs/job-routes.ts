import { supportChatRoute } from '@/areas/support/support-route-params';
import { buildRoute, Routes } from '@/constants/routes';

/** The Service Provider's page of a job; without one, all jobs. */
export const providerJobRoute = (id: string): string =>
  id ? buildRoute(Routes.PROVIDER.JOB_DETAIL, { id }) : Routes.PROVIDER_TABS.JOBS;

/** The chat with support about a job; the description stands in its message field, or else the subject. */
export const jobHelpRoute = (bookingId: string, subject: string, description?: string) =>
  supportChatRoute({ bookingId, type: 'booking_issue', subject, description });

/** A team member's page of a job; without one, all that they were given. */
export const staffJobRoute = (id: string): string =>
  id ? buildRoute(Routes.STAFF.JOB_DETAIL, { id }) : Routes.STAFF.JOBS;
