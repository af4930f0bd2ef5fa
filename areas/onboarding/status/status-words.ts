import { RETURNED_COPY } from '@/areas/onboarding/returned-copy';
import {
  changesAsked,
  type ApplicationStatus,
} from '@/services/onboarding/provider-joining.service';
import { formatMediumDate } from '@/utils/manila-date';

type Copy = { title: string; line?: string };

const APPLICATION_STATUS_COPY: Readonly<Record<ApplicationStatus['status'], Copy>> = {
  pending: {
    title: 'Application sent',
    line: 'Waiting for a decision. You can keep using the app.',
  },
  approved: {
    title: "You're approved",
    line: 'Sign in again to open your Service Provider account.',
  },
  rejected: { title: 'Application not approved' },
  suspended: {
    title: 'Service Provider access suspended',
    line: 'Message support to talk about it.',
  },
  deactivated: {
    title: 'Service Provider account deactivated',
    line: 'Message support to talk about it.',
  },
};

export const copyOf = (application: ApplicationStatus): Copy =>
  changesAsked(application) ? RETURNED_COPY : APPLICATION_STATUS_COPY[application.status];

/** For a rejected application that can't be sent again now. */
export function waitLine(reapplyFrom: string | null | undefined): string {
  if (!reapplyFrom) return 'To ask about this or to apply again, message support.';
  const date = formatMediumDate(reapplyFrom) || 'a later date';
  return `You can apply again from ${date}. To ask about this, message support.`;
}
