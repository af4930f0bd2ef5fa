/** What the card of an open request says. */
import { listed } from '@/areas/leads/lead-words';
import type { ProviderJobRequest } from '@/services/requests/job-request.types';
import { counted } from '@/utils/duration-format';

type MediaCounts = NonNullable<ProviderJobRequest['mediaCounts']>;

const countedIfAny = (count: number | null | undefined, one: string): string | null =>
  count && count > 0 ? counted(count, one) : null;

/** "2 photos, 1 video and 3 voice notes" */
export function mediaCountsLabel(counts: MediaCounts | null | undefined): string | null {
  const parts = [
    countedIfAny(counts?.photo, 'photo'),
    countedIfAny(counts?.video, 'video'),
    countedIfAny(counts?.voice, 'voice note'),
  ].filter((part) => part !== null);
  return listed(parts) || null;
}

/** "3 open requests in your area, 1 new" */
export function openRequestsLine(total: number, unseen: number): string {
  const line = `${counted(total, 'open request')} in your area`;
  return unseen > 0 ? `${line}, ${unseen}\u00a0new` : line;
}
