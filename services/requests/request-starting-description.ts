import type { RequestDraft } from '@/services/requests/request-draft';

/** The words that a new job request form starts with. A request made again keeps its own, even when it had none. */
export const requestStartingDescription = (
  draft: Pick<RequestDraft, 'description' | 'requestPrefill'>,
): string => (draft.requestPrefill ? draft.requestPrefill.description : (draft.description ?? ''));
