import type { ChatRole, ReadOnlyReason } from '@/services/chat/chat.types';
import { type CodeTable, entryOf } from '@/utils/code-words';

type BothSides = Readonly<Record<ChatRole, string>>;

const same = (words: string): BothSides => ({ customer: words, provider: words });

const WHY: CodeTable<ReadOnlyReason, BothSides> = {
  quote_declined: {
    customer: 'You declined this quote.',
    provider: 'The customer declined your quote.',
  },
  quote_expired: { customer: 'This quote expired.', provider: 'Your quote expired.' },
  quote_withdrawn: { customer: 'The quote was withdrawn.', provider: 'You withdrew your quote.' },
  other_provider_booked: {
    customer: 'You booked another Service Provider.',
    provider: 'The customer booked another Service Provider.',
  },
  request_cancelled: same('The request was cancelled.'),
  request_closed: same('This request is closed.'),
  invite_passed: {
    customer: 'This Service Provider is unavailable.',
    provider: 'You passed on this request.',
  },
  provider_suspended: {
    customer: 'This Service Provider is not available right now.',
    provider: 'Your account is suspended.',
  },
  provider_reassigned: {
    customer: 'Your job has a new Service Provider.',
    provider: 'The job moved to another Service Provider.',
  },
};

/** Why nobody can write any more, in the words of the side that reads it. */
export function readOnlyCopy(
  reason: ReadOnlyReason | null | undefined,
  viewerRole: ChatRole,
): string {
  const why = entryOf(WHY, reason)?.[viewerRole];
  return why ? `Chat closed. ${why}` : 'Chat closed.';
}
