import type { SavedAddress } from '@/services/places/saved-addresses.service';
import type { ServiceArea } from '@/services/places/service-areas.service';

import { SEEDED_ACCOUNTS } from './accounts';
import { distanceKm, idOf, type Pin } from './ids';
import { AREA_SEEDS, type AreaStatus, TOWN_SEEDS } from './seed/places';

/** So far outside an open area, a place still counts as just outside it. */
const JUST_OUTSIDE_KM = 10;

export type AreaRecord = ServiceArea & { radiusKm: number; status: AreaStatus };
export interface TownRecord {
  id: string;
  name: string;
  province: string;
  centre: Pin | null;
}
export type AddressRecord = SavedAddress & { accountId: string };

export const makeAreas = (): AreaRecord[] =>
  AREA_SEEDS.map(({ latitude, longitude, ...area }, index) => ({
    ...area,
    id: idOf('area', area.name),
    centerLat: latitude,
    centerLng: longitude,
    isDefault: index === 0,
  }));

export const makeTowns = (): TownRecord[] =>
  TOWN_SEEDS.map((town) => ({ ...town, id: idOf('town', town.province, town.name) }));

export function makeAddresses(): AddressRecord[] {
  const home = {
    label: 'Home',
    fullAddress: '12 Gorordo Avenue',
    barangay: 'Kamputhaw',
    city: 'Cebu City',
    province: 'Cebu',
    notes: 'Green gate beside the bakery',
    latitude: 10.3203,
    longitude: 123.9012,
    isDefault: true,
  };
  const work = {
    ...home,
    label: 'Work',
    fullAddress: 'Cebu IT Park, Jose Maria del Mar Street',
    barangay: 'Apas',
    notes: null,
    latitude: 10.3303,
    longitude: 123.9066,
    isDefault: false,
  };
  // Typed long ago, never pinned.
  const other = {
    ...work,
    label: 'Other',
    fullAddress: 'Purok 3, near the chapel',
    barangay: 'Guadalupe',
    latitude: null,
    longitude: null,
  };
  const of = (accountId: string, address: Omit<SavedAddress, 'id'>) => ({
    ...address,
    accountId,
    id: idOf('address', accountId, address.label),
  });
  const { customer, sharedTest } = SEEDED_ACCOUNTS;
  return [
    of(customer.id, home),
    of(customer.id, work),
    of(customer.id, other),
    of(sharedTest.id, home),
  ];
}

const awayFrom = (area: AreaRecord, pin: Pin) =>
  distanceKm({ latitude: area.centerLat, longitude: area.centerLng }, pin);

/** The area that a pin lies in, open ones first. */
export const areaAt = (areas: AreaRecord[], pin: Pin): AreaRecord | null =>
  areas.find((area) => awayFrom(area, pin) <= area.radiusKm) ?? null;

export const nearestArea = (areas: AreaRecord[], pin: Pin): AreaRecord | null =>
  [...areas].sort((a, b) => awayFrom(a, pin) - awayFrom(b, pin))[0] ?? null;

export const isJustOutside = (area: AreaRecord, pin: Pin): boolean =>
  awayFrom(area, pin) > area.radiusKm && awayFrom(area, pin) <= area.radiusKm + JUST_OUTSIDE_KM;
