import type {
  ClearanceCheck,
  ClearanceKind,
  TrustRecord,
} from '@/services/provider/provider-self.types';

import { type ProviderRecord, ratingOf } from './providers';
import { clearanceStatus } from './readiness';

const RULES = {
  requiresNbi: true,
  requiresPolice: true,
  topMinRating: 4.7,
  topMinJobs: 50,
  topMinReviews: 10,
  topMaxCancelPercent: 5,
};

/** The paper that the team has checked last. */
const checkedPaper = ({ nbiExpiresOn, policeExpiresOn }: ProviderRecord, kind: ClearanceKind) =>
  clearanceStatus(kind === 'nbi' ? nbiExpiresOn : policeExpiresOn);

const STATES = {
  valid: 'verified',
  expiring: 'expiring_soon',
  expired: 'expired',
  missing: 'not_added',
} as const;

/** What was sent last, else the paper that was checked. */
export function clearanceOf(provider: ProviderRecord, kind: ClearanceKind): ClearanceCheck {
  const { status, expiresAt } = checkedPaper(provider, kind);
  return provider.clearances?.[kind] ?? { state: STATES[status], validUntil: expiresAt };
}

/** Until when a checked clearance holds, also while a newer one is looked at; customers hear of no other. */
export function checkedUntil(provider: ProviderRecord, kind: ClearanceKind): string | null {
  const { status, expiresAt } = checkedPaper(provider, kind);
  return status === 'expired' ? null : expiresAt;
}

/** The badge that customers see, by the rules that its owner reads. */
export function badgeOf(provider: ProviderRecord): 'top' | 'trusted' | null {
  const isTrusted = checkedUntil(provider, 'nbi') && checkedUntil(provider, 'police');
  if (provider.status !== 'active' || !isTrusted) return null;
  const isTop =
    ratingOf(provider) >= RULES.topMinRating &&
    provider.jobsCompleted >= RULES.topMinJobs &&
    provider.reviews.length >= RULES.topMinReviews;
  return isTop ? 'top' : 'trusted';
}

/** The same for the Service Provider, with the checks behind it. */
export function trustOf(provider: ProviderRecord): TrustRecord {
  const isApproved = provider.status === 'active';
  return {
    level: isApproved ? (badgeOf(provider) ?? 'id_verified') : 'none',
    id: { state: isApproved ? 'verified' : 'being_checked' },
    nbi: clearanceOf(provider, 'nbi'),
    police: clearanceOf(provider, 'police'),
    top: {
      rating: ratingOf(provider),
      jobs: provider.jobsCompleted,
      reviews: provider.reviews.length,
    },
    graceEndsOn: null,
    rules: RULES,
  };
}
