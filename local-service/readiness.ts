import type {
  NbiStatus,
  ReadinessChecklist,
  RequestReadiness,
} from '@/services/provider/provider-self.types';

import { manilaDay } from './manila';
import type { ProviderRecord } from './providers';

const EXPIRING_DAYS = 30;

export function nbiStatus({ nbiExpiresOn }: ProviderRecord): NbiStatus {
  const state = (): NbiStatus['status'] => {
    if (!nbiExpiresOn) return 'missing';
    if (nbiExpiresOn < manilaDay()) return 'expired';
    return nbiExpiresOn <= manilaDay(EXPIRING_DAYS) ? 'expiring' : 'valid';
  };
  return { status: state(), expiresAt: nbiExpiresOn };
}

/** What keeps requests away. */
export function requestReadiness(provider: ProviderRecord): RequestReadiness {
  const blockers = [
    ...(provider.categories.length === 0 ? ['no_services'] : []),
    ...(nbiStatus(provider).status === 'expired' ? ['nbi_expired'] : []),
  ];
  return { canReceive: blockers.length === 0 && provider.status === 'active', blockers };
}

const SUMMARIES: Record<ProviderRecord['status'], string> = {
  active: 'Your application is approved.',
  pending: 'Our team is checking your application. This takes one to two days.',
  returned: 'The photo of your ID is not sharp enough. Please take a new one.',
};

/** What somebody new has still to do. */
export function readinessChecklist(provider: ProviderRecord): ReadinessChecklist {
  const isApproved = provider.status === 'active';
  const steps = [
    {
      key: 'government_id',
      title: 'Valid ID',
      state: isApproved ? 'done' : 'checking',
      route: '/provider/documents',
    },
    {
      key: 'clearance',
      title: 'NBI clearance',
      state: provider.nbiExpiresOn ? 'done' : 'missing',
      route: '/provider/documents',
    },
    {
      key: 'work_photos',
      title: 'Work photos',
      state: provider.portfolio.length >= 3 ? 'done' : 'missing',
      route: '/provider/portfolio',
    },
    {
      key: 'services',
      title: 'Your services',
      state: provider.categories.length > 0 ? 'done' : 'missing',
      route: '/provider/services',
    },
  ];
  const inState = (state: string) =>
    steps
      .filter((step) => step.state === state)
      .map(({ key, title, route }) => ({ key, title, route }));
  const { canReceive } = requestReadiness(provider);
  return {
    canReceiveRequests: canReceive,
    summary: SUMMARIES[provider.status],
    missing: inState('missing'),
    teamChecking: inState('checking'),
    done: inState('done'),
  };
}
