import type {
  ClearanceCheck,
  ClearanceKind,
  TrustRecord,
} from '@/services/provider/provider-self.types';

import { isNew, type ProviderRecord, ratingOf } from './providers';
import { nbiStatus } from './readiness';

const RULES = {
  requiresNbi: true,
  requiresPolice: true,
  topMinRating: 4.7,
  topMinJobs: 50,
  topMinReviews: 10,
  topMaxCancelPercent: 5,
};

/** What was sent last, else what the record says. */
export function clearanceOf(provider: ProviderRecord, kind: ClearanceKind): ClearanceCheck {
  const sent = provider.clearances?.[kind];
  if (sent) return sent;
  if (kind === 'police')
    return provider.badge
      ? { state: 'verified', validUntil: '2027-08-31' }
      : { state: 'not_added', validUntil: null };
  const { status, expiresAt } = nbiStatus(provider);
  const states = { valid: 'verified', expiring: 'expiring_soon', expired: 'expired' } as const;
  const state = Object.entries(states).find(([word]) => word === status)?.[1] ?? 'not_added';
  return { state, validUntil: expiresAt };
}

/** Until when a clearance holds that the team has checked; customers hear of no other. */
export function checkedUntil(provider: ProviderRecord, kind: ClearanceKind): string | null {
  const { state, validUntil } = clearanceOf(provider, kind);
  return state === 'verified' || state === 'expiring_soon' ? (validUntil ?? null) : null;
}

/** The badge of a Service Provider, and the checks behind it. */
export function trustOf(provider: ProviderRecord): TrustRecord {
  const isApproved = provider.status === 'active';
  const [nbi, police] = [clearanceOf(provider, 'nbi'), clearanceOf(provider, 'police')];
  const isTrusted = [nbi, police].every(
    ({ state }) => state === 'verified' || state === 'expiring_soon',
  );
  const isTop = isTrusted && !isNew(provider) && provider.badge === 'top';
  const level = isTop ? 'top' : isTrusted ? 'trusted' : 'id_verified';
  return {
    level: isApproved ? level : 'none',
    id: { state: isApproved ? 'verified' : 'being_checked' },
    nbi,
    police,
    top: {
      rating: ratingOf(provider),
      jobs: provider.jobsCompleted,
      reviews: provider.reviews.length,
    },
    graceEndsOn: null,
    rules: RULES,
  };
}
