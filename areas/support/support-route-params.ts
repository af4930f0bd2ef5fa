import { Routes } from '@/constants/routes';
import type { SupportType } from '@/services/support/support-ticket.types';
import type { NewWord } from '@/utils/record-fields';

/** What any screen can tell the help assistant when it opens it. Ids and texts that are empty count as none. */
export type SupportChatParams = {
  type?: SupportType | 'provider_application' | NewWord;
  /** "1": somebody may be in danger. */
  safetyConcern?: '1';
  subject?: string;
  /** What the question field begins with; the subject, when there is none. */
  description?: string;
  bookingId?: string | null;
  /** Goes with neither of the other ids. */
  projectId?: string | null;
  businessAccountId?: string | null;
};

/** The one way there from any screen. Nothing is sent until somebody presses something in the assistant. */
export const supportChatRoute = (params: SupportChatParams = {}) => ({
  pathname: Routes.SUPPORT.CHAT,
  params: Object.fromEntries(
    Object.entries(params).filter((entry): entry is [string, string] => Boolean(entry[1])),
  ),
});
