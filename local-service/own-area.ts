import type {
  ProviderAreaChangeRequest,
  ProviderServiceAreaState,
} from '@/services/places/service-areas.service';

import { areaAt } from './places';
import type { ProviderRecord } from './providers';
import { notFound, Refusal } from './routes';
import type { World } from './world';

const USUAL_RADIUS_KM = 15;
const FARTHEST_KM = 50;

/** A request to work elsewhere, and what was decided on it. */
export type AreaChange = ProviderAreaChangeRequest & {
  status: 'pending' | 'approved' | 'rejected';
  decisionReason: string | null;
};

export const radiusOf = ({ serviceRadiusKm }: ProviderRecord): number =>
  serviceRadiusKm ?? USUAL_RADIUS_KM;

export function ownArea(world: World, provider: ProviderRecord): ProviderServiceAreaState {
  const { areaChange } = provider;
  const asked = world.areas.find(({ id }) => id === areaChange?.areaId);
  return {
    currentArea: areaAt(world.areas, provider),
    currentRadiusKm: radiusOf(provider),
    currentLatitude: provider.latitude,
    currentLongitude: provider.longitude,
    maxRadiusKm: FARTHEST_KM,
    latestChange: areaChange
      ? {
          status: areaChange.status,
          requestedAreaName: asked?.name ?? '',
          requestedCity: asked?.city ?? '',
          requestedRadiusKm: areaChange.radiusKm,
          decisionReason: areaChange.decisionReason,
        }
      : null,
  };
}

export function askForArea(
  world: World,
  provider: ProviderRecord,
  request: ProviderAreaChangeRequest,
): void {
  if (provider.areaChange?.status === 'pending')
    throw new Refusal(409, 'change_pending', 'We are still looking at your last request.');
  const area = world.areas.find(({ id }) => id === request.areaId);
  if (area?.status !== 'open')
    throw new Refusal(422, 'area_not_open', 'This area is not open yet.');
  if (areaAt([area], request) === null)
    throw new Refusal(422, 'outside_area', `That spot is outside ${area.name}.`);
  provider.areaChange = { ...request, status: 'pending', decisionReason: null };
}

function waitingChange({ areaChange }: ProviderRecord): AreaChange {
  if (areaChange?.status !== 'pending') throw notFound('Request');
  return areaChange;
}

export function withdrawArea(provider: ProviderRecord): void {
  const { status } = provider.areaChange ?? {};
  if (status === 'approved' || status === 'rejected')
    throw new Refusal(409, 'change_decided', `Your request was ${status} already.`);
  waitingChange(provider);
  provider.areaChange = undefined;
}

/** What a reviewer does. Requests from the new area come as soon as it is approved. */
export function decideAreaChange(
  world: World,
  accountId: string,
  { decision, reason = '' }: { decision: 'approve' | 'reject'; reason?: string },
): void {
  const provider = world.providers.find(({ userId }) => userId === accountId);
  if (!provider) throw notFound('Service Provider');
  const change = waitingChange(provider);
  if (decision === 'approve') {
    change.status = 'approved';
    provider.latitude = change.latitude;
    provider.longitude = change.longitude;
    provider.serviceRadiusKm = change.radiusKm;
    world.notify(accountId, 'service_area_change_approved', 'New service area', 'It is on now.');
  } else {
    change.status = 'rejected';
    change.decisionReason = reason || null;
    world.notify(accountId, 'service_area_change_rejected', 'Service area not changed', reason);
  }
}
