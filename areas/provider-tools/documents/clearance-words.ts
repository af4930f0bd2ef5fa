import type { StatusTone } from '@/components/theme/tokens';
import type {
  ClearanceCheck,
  ClearanceKind,
  NbiStatus,
  TrustBadgeRules,
  TrustRecord,
} from '@/services/provider/provider-self.types';
import { formatCalendarDay } from '@/utils/calendar-day-entry';
import { type CodeTable, entryOf } from '@/utils/code-words';
import { ratingText } from '@/utils/rating';

export const CLEARANCE_KINDS = ['nbi', 'police'] as const;

export const CLEARANCE_KIND_TITLES: Readonly<Record<ClearanceKind, string>> = {
  nbi: 'NBI clearance',
  police: 'Police clearance',
};

/** As the kinds read inside a sentence. */
export const CLEARANCE_KIND_NAMES: Readonly<Record<ClearanceKind, string>> = {
  nbi: 'NBI clearance',
  police: 'police clearance',
};

const TRUST_LEVEL_WORDS: CodeTable<TrustRecord['level'], string> = {
  none: 'Not approved yet',
  id_verified: 'ID checked by our team',
  trusted: 'Trusted',
  top: 'Top Service Provider',
};

const CHECK_STATE_WORDS: CodeTable<ClearanceCheck['state'], string> = {
  not_added: 'Not added',
  being_checked: 'Being checked',
  verified: 'Checked',
  expiring_soon: 'Expiring soon',
  expired: 'Expired',
  needs_new_copy: 'Please add a new copy',
  rejected: 'Not accepted',
};

/** Empty for a level that this version doesn't know. */
export const trustLevelWords = ({ level }: TrustRecord): string =>
  entryOf(TRUST_LEVEL_WORDS, level) ?? '';

type NbiRow = { line: string; word: string; tone: StatusTone };

/** What the service says of the NBI clearance on file. */
export function describeNbi({ status, expiresAt }: NbiStatus): NbiRow {
  const day = formatCalendarDay(expiresAt ?? '');
  switch (status) {
    case 'valid':
      return { line: `Expires ${day}`.trim(), word: 'Current', tone: 'success' };
    case 'expiring':
      return { line: `Expires ${day}`.trim(), word: 'Expiring soon', tone: 'warning' };
    case 'expired':
      return { line: `Expired ${day}`.trim(), word: 'Expired', tone: 'danger' };
    case 'date_unknown':
      return { line: 'Expiry date not on file', word: 'Needs a date', tone: 'warning' };
    default:
      return { line: 'Not on file', word: 'Missing', tone: 'danger' };
  }
}

const RUNS_OUT: readonly string[] = ['expiring', 'expiring_soon', 'expired'];

/** Requests stop with an expired clearance: beside one that is about to expire, nobody is told that they don't. */
export const mayStopRequests = ({ status }: NbiStatus, { nbi, police }: TrustRecord): boolean =>
  [status, nbi?.state, police?.state].some((state) => RUNS_OUT.includes(state ?? ''));

/** What the two upper badges need, a line for each. */
export function trustBadgeRuleLines(rules: TrustBadgeRules | null | undefined): string[] {
  if (!rules) return [];
  const needed = [
    ...(rules.requiresNbi ? ['a current NBI clearance'] : []),
    ...(rules.requiresPolice ? ['a current police clearance'] : []),
  ];
  return [
    needed.length > 0
      ? `Trusted: approved, with ${needed.join(' and ')} checked by our team.`
      : 'Trusted: approved by our team.',
    `Top Service Provider: Trusted, plus a rating of ${ratingText(rules.topMinRating)} or more, at least ${rules.topMinJobs} jobs and ${rules.topMinReviews} reviews, and ${rules.topMaxCancelPercent}% or fewer cancellations.`,
  ];
}

const MISSING_STATES: readonly string[] = ['not_added', 'needs_new_copy', 'rejected'];
const DATED_STATES: readonly string[] = ['verified', 'expiring_soon', 'expired'];

/** How far the check of a clearance is, and whether a new one can be sent. NBI clearances wait for the ID. */
export function describeClearance(
  kind: ClearanceKind,
  { state, validUntil }: ClearanceCheck,
  isIdVerified: boolean,
): { line: string; canSend: boolean } {
  const isWaiting = kind === 'nbi' && !isIdVerified;
  const words = entryOf(CHECK_STATE_WORDS, state) ?? '';
  const canSend = state !== 'being_checked' && !isWaiting;
  if (isWaiting && MISSING_STATES.includes(state)) {
    const before = state === 'not_added' ? '' : `${words}. `;
    return { line: `${before}Add it after your application is approved`, canSend };
  }
  const isDated = Boolean(validUntil) && DATED_STATES.includes(state);
  return {
    line: isDated ? `${words}, valid until ${formatCalendarDay(validUntil ?? '')}` : words,
    canSend,
  };
}
