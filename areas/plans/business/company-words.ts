/** How company records are worded. Their codes are the service's, and new ones may come. */
import type { ObTagTone } from '@/components/ObStatusTag';
import { obColors } from '@/components/theme/original-blue';
import { colors } from '@/components/theme/tokens';
import type {
  BusinessAccount,
  BusinessMember,
  BusinessStatementSummary,
} from '@/services/business/business.types';
import { codeTitle, codeWords } from '@/utils/code-words';
import { formatCalendarDay, isRealCalendarDate } from '@/utils/manila-date';

/** "LIMITED_COMPANY" as "Limited company" */
export const plainLabel = (code: string): string => codeWords(code.toLowerCase());

export const placeOf = ({ city, province }: Pick<BusinessAccount, 'city' | 'province'>): string =>
  [city, province].filter(Boolean).join(', ');

type BadgeColors = { color: string; backgroundColor: string };

const GOOD: BadgeColors = { color: colors.successDark, backgroundColor: colors.successLight };
const BAD: BadgeColors = { color: colors.error, backgroundColor: colors.errorLight };
const OPEN: BadgeColors = { color: obColors.ink, backgroundColor: obColors.soft };
const OTHER: BadgeColors = {
  color: colors.textSecondary,
  backgroundColor: colors.backgroundSecondary,
};

const BADGES = new Map<string, BadgeColors>([
  ['active', GOOD],
  ['paid', GOOD],
  ['settled', GOOD],
  ['suspended', BAD],
  ['overdue', BAD],
  ['pending', OPEN],
  ['credit_due', OPEN],
  ['sent', { color: colors.infoDark, backgroundColor: colors.infoLight }],
]);

export const statusBadge = (code: string) => ({
  label: codeTitle(code),
  ...(BADGES.get(code) ?? OTHER),
});

const TONES = new Map<string, ObTagTone>([
  ['settled', 'success'],
  ['paid', 'success'],
  ['credit_due', 'oat'],
  ['overdue', 'danger'],
  ['void', 'neutral'],
  ['cancelled', 'neutral'],
]);

export const statementTone = (state: string): ObTagTone => TONES.get(state) ?? 'soft';

export const statementState = ({
  status,
  settlementState,
}: Pick<BusinessStatementSummary, 'status' | 'settlementState'>): string =>
  settlementState === 'legacy_unreviewed' ? status : (settlementState ?? 'legacy_unreviewed');

/** The day that is written in the value, whatever time follows it; "Ongoing" for an open end. */
export function recordDay(value: string | null | undefined): string {
  if (!value) return 'Ongoing';
  const day = value.slice(0, 10);
  return isRealCalendarDate(day) ? formatCalendarDay(day) : '';
}

export const memberName = ({ firstName, lastName, email }: BusinessMember): string =>
  [firstName, lastName].filter(Boolean).join(' ').trim() || email || 'Company member';

export const permissionSummary = (member: BusinessMember): string =>
  [
    member.canBook && 'can request work',
    member.canApprove && 'can approve',
    member.canViewInvoices && 'can view statements',
  ]
    .filter(Boolean)
    .join(' · ') || 'No company actions assigned';
