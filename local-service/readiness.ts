import type {
  NbiStatus,
  ReadinessChecklist,
  ReadinessItem,
  RequestReadiness,
} from '@/services/provider/provider-self.types';

import { manilaDay } from './manila';
import { radiusOf } from './own-area';
import type { ProviderRecord } from './providers';

const EXPIRING_DAYS = 30;
const LEAST_WORK_PHOTOS = 3;

/** How a clearance stands that holds until this day. */
export function clearanceStatus(expiresAt: string | null) {
  const state = () => {
    if (!expiresAt) return 'missing';
    if (expiresAt < manilaDay()) return 'expired';
    return expiresAt <= manilaDay(EXPIRING_DAYS) ? 'expiring' : 'valid';
  };
  return { status: state(), expiresAt } satisfies NbiStatus;
}

/** What keeps requests away. */
export function requestReadiness(provider: ProviderRecord): RequestReadiness {
  const blockers = [
    ...(provider.offers.length === 0 ? ['no_services'] : []),
    ...(clearanceStatus(provider.nbiExpiresOn).status === 'expired' ? ['nbi_expired'] : []),
  ];
  return { canReceive: blockers.length === 0 && provider.status === 'active', blockers };
}

const SUMMARIES: Record<ProviderRecord['status'], string> = {
  active: 'Your application is approved.',
  pending: 'Our team is checking your application. This takes one to two days.',
  returned: 'The photo of your ID is not sharp enough. Please take a new one.',
};

/** Videos show work too, but count for nothing here. */
export const workPhotosOf = ({ portfolio }: ProviderRecord) => ({
  photoCount: portfolio.filter(({ mediaType }) => mediaType === 'photo').length,
  minRequired: LEAST_WORK_PHOTOS,
});

type Step = { state: 'missing' | 'checking' | 'done' } & Pick<
  ReadinessItem,
  'key' | 'title' | 'detail' | 'actionLabel' | 'route'
>;

const doneIf = (isDone: boolean) => (isDone ? 'done' : 'missing');

function stepsOf(provider: ProviderRecord): Step[] {
  const { offers, nbiExpiresOn, clearances } = provider;
  const { status: clearance } = clearanceStatus(nbiExpiresOn);
  const { photoCount, minRequired } = workPhotosOf(provider);
  return [
    {
      key: 'government_id',
      title: 'Valid ID',
      state: provider.status === 'active' ? 'done' : 'checking',
    },
    {
      key: 'clearance',
      title: 'NBI clearance',
      state:
        clearances?.nbi?.state === 'being_checked'
          ? 'checking'
          : doneIf(clearance !== 'missing' && clearance !== 'expired'),
      actionLabel: 'Add clearance',
      route: '/provider/documents',
    },
    {
      key: 'work_photos',
      title: 'Work photos',
      state: doneIf(photoCount >= minRequired),
      detail: `${photoCount} of ${minRequired} photos added`,
      actionLabel: 'Add photos',
      route: '/provider/portfolio',
    },
    {
      key: 'services',
      title: 'Your services',
      state: doneIf(offers.length > 0),
      actionLabel: 'Add services',
      route: '/provider/services',
    },
    {
      key: 'location',
      title: 'Service area',
      state: 'done',
      detail: `${provider.city}, ${radiusOf(provider)} km`,
      route: '/provider/service-area',
    },
  ];
}

/** What somebody new has still to do. */
export function readinessChecklist(provider: ProviderRecord): ReadinessChecklist {
  const steps = stepsOf(provider);
  const inState = (wanted: Step['state'], status: string) =>
    steps
      .filter(({ state }) => state === wanted)
      .map(({ state: _, ...item }) => ({ ...item, status }));
  return {
    canReceiveRequests: requestReadiness(provider).canReceive,
    summary: SUMMARIES[provider.status],
    missing: inState('missing', 'open'),
    teamChecking: inState('checking', 'team_checking'),
    done: inState('done', 'done'),
  };
}
