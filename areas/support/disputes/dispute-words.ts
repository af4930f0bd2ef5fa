/** What both sides read of a dispute, and what can still be done about it. All pure functions. */
import type { StatusTone } from '@/components/theme/tokens';
import type { DisputeCase } from '@/services/bookings/booking.types';
import { type CodeTable, codeTitle, entryOf } from '@/utils/code-words';

/** On which side of the disputed booking somebody stands. */
export type DisputeRole = 'customer' | 'provider';

const DISPUTE_TYPE_LABELS: CodeTable<DisputeCase['type'], string> = {
  no_show: 'Service Provider did not arrive',
  incomplete: 'Incomplete work',
  substandard: 'Work quality',
  damage: 'Property damage',
  theft: 'Missing item or theft',
  overcharge: 'Charge dispute',
  other: 'Other issue',
};

export const disputeTypeLabel = ({ type }: DisputeCase): string =>
  entryOf(DISPUTE_TYPE_LABELS, type) ?? 'Other issue';

const DISPUTE_STATUS_LABELS: CodeTable<DisputeCase['status'], string> = {
  open: 'Waiting for a reply',
  under_review: 'Under review',
  escalated: 'Escalated review',
  resolved: 'Resolved',
};

export const DISPUTE_CASE_STATUS_LABELS: typeof DISPUTE_STATUS_LABELS = {
  ...DISPUTE_STATUS_LABELS,
  under_review: 'Under support review',
};

const REPLIED = { customer: 'Service Provider replied', provider: 'You replied' } as const;

export function disputeStatusLabel(
  { status, providerRespondedAt }: DisputeCase,
  role: DisputeRole | null,
  labels = DISPUTE_STATUS_LABELS,
): string {
  if (status === 'open' && providerRespondedAt) return role ? REPLIED[role] : 'Replied';
  return entryOf(labels, status) ?? 'In progress';
}

const TONES: CodeTable<DisputeCase['status'], StatusTone> = {
  open: 'warning',
  under_review: 'action',
  escalated: 'danger',
  resolved: 'success',
};

export const disputeTone = ({ status }: DisputeCase): StatusTone =>
  entryOf(TONES, status) ?? 'neutral';

/** In place of the other side, until it is known which one that is: as high as a line. */
export const NOBODY_YET = '\u00A0';

export const OTHER_SIDE = { customer: 'Service Provider', provider: 'Customer' } as const;

type Names = Pick<DisputeCase, 'customerName' | 'providerName'>;

/** The first name that is known of the other side. */
export function otherSideName(role: DisputeRole, ...records: (Names | null)[]): string {
  const key = role === 'customer' ? 'providerName' : 'customerName';
  return records.map((record) => record?.[key]?.trim()).find(Boolean) ?? 'Booking participant';
}

const isActive = ({ status }: DisputeCase) => status === 'open' || status === 'under_review';

/** What the Service Provider offered to give back, as long as nothing is decided; else 0. */
export const offeredRefund = (dispute: DisputeCase): number =>
  isActive(dispute) && dispute.providerRespondedAt ? Math.max(0, dispute.refundAmount ?? 0) : 0;

export const approvedRefund = ({ status, refundAmount }: DisputeCase): number =>
  status === 'resolved' ? Math.max(0, refundAmount ?? 0) : 0;

export const mayRespond = (dispute: DisputeCase, role: DisputeRole | null): boolean =>
  role === 'provider' && isActive(dispute) && !dispute.providerRespondedAt;

const CASE_RESOLVED = 'Case resolved';

const RESOLUTION_SENTENCES: ReadonlyMap<string, string> = new Map([
  ['full_refund', 'Full refund approved'],
  ['partial_refund', 'Partial refund approved'],
  ['no_refund', 'No refund'],
  ['free_redo', 'The Service Provider will redo the work'],
  ['refund_with_warning', 'Refund approved'],
  ['refund_with_suspension', 'Refund approved'],
  ['split_decision', 'Shared decision, part refund approved'],
]);

/** Where they are told more. */
const PROVIDER_RESOLUTION_SENTENCES: ReadonlyMap<string, string> = new Map([
  ['refund_with_warning', 'Refund approved, with a warning'],
  ['refund_with_suspension', 'Refund approved, with a suspension'],
]);

export function resolutionSentence(
  resolutionType: string | null | undefined,
  role: DisputeRole | null = 'customer',
): string {
  const type = resolutionType ?? '';
  const own = role === 'provider' ? PROVIDER_RESOLUTION_SENTENCES.get(type) : undefined;
  return own ?? RESOLUTION_SENTENCES.get(type) ?? CASE_RESOLVED;
}

/** "chat_log" as "Chat Log" */
export const evidenceLabel = (type: string | null | undefined): string => codeTitle(type ?? 'file');

export const DISPUTE_RESPONSE_ACTIONS = [
  {
    id: 'contest',
    title: 'Contest the claim',
    detail: 'Send your response to the support review queue.',
  },
] as const;

export const SHORTEST_RESPONSE = 20;
export const LONGEST_RESPONSE = 2000;
