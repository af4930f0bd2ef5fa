/** What the card of an open request says. */
import type { ProviderJobRequest } from '@/services/requests/job-request.types';

type MediaCounts = NonNullable<ProviderJobRequest['mediaCounts']>;

const counted = (count: number | null | undefined, one: string): string | null =>
  count && count > 0 ? `${count} ${one}${count === 1 ? '' : 's'}` : null;

/** "2 photos, 1 video and 3 voice notes" */
export function mediaCountsLabel(counts: MediaCounts | null | undefined): string | null {
  const parts = [
    counted(counts?.photo, 'photo'),
    counted(counts?.video, 'video'),
    counted(counts?.voice, 'voice note'),
  ].filter((part) => part !== null);
  const last = parts.pop();
  if (!last) return null;
  return parts.length > 0 ? `${parts.join(', ')} and ${last}` : last;
}

/** "3 open requests in your area, 1 new" */
export function openRequestsLine(total: number, unseen: number): string {
  const line = `${total} open request${total === 1 ? '' : 's'} in your area`;
  return unseen > 0 ? `${line}, ${unseen}\u00a0new` : line;
}
