import { shortMonth } from '@/utils/manila-clock';

/** What customers read about the checks of a Service Provider. */
interface ProviderTrust {
  badge?: string | null;
  idVerified?: boolean | null;
  /** Dates that begin with year and month. */
  nbiVerifiedUntil?: string | null;
  policeVerifiedUntil?: string | null;
}

export const TRUST_CHECKS_NOTE =
  "Checked means our team looked at the document and it appeared genuine and current on the date shown. It is not a guarantee of the Service Provider's work, conduct or safety.";

export function trustBadgeWord(trust: ProviderTrust | null | undefined): string | null {
  if (!trust?.badge) return null;
  return trust.badge === 'top' ? 'Top Service Provider' : 'Trusted';
}

function monthAndYear(date: string): string {
  const [, year, month = ''] = /^(\d{4})-(\d{2})/.exec(date) ?? [];
  return year ? `${shortMonth(Number(month)) || month} ${year}` : date;
}

const clearanceLine = (name: string, until: string | null | undefined): string =>
  until ? `${name} checked, valid until ${monthAndYear(until)}` : `${name}: not yet`;

export function trustCheckLines(trust: ProviderTrust | null | undefined): string[] {
  if (!trust) return [];
  return [
    ...(trust.idVerified === true ? ['ID checked by our team'] : []),
    clearanceLine('NBI clearance', trust.nbiVerifiedUntil),
    clearanceLine('Police clearance', trust.policeVerifiedUntil),
  ];
}
