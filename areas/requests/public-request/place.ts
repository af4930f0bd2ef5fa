/** Where the job of a visitor is: what they typed or chose, and the point that it stands for. */
import type { MapPoint } from '@/platform/map.types';
import {
  isSameMunicipalityName,
  isSameProvinceName,
  resolveKnownMunicipality,
  normalizePlace,
} from '@/services/places/ph-place-matching';
import type { SavedAddress } from '@/services/places/saved-addresses.service';
import { centreOf, type ServiceArea } from '@/services/places/service-areas.service';
import type { GuestRequestDraft } from '@/services/requests/guest-request-draft.service';
import { publicDirectoryId } from '@/utils/public-slug-rules';

export type RequestPlace = Pick<
  GuestRequestDraft,
  'localityId' | 'addressText' | 'barangay' | 'city' | 'province' | 'latitude' | 'longitude'
>;

export const placeOf = (draft: RequestPlace): RequestPlace => ({
  localityId: draft.localityId,
  addressText: draft.addressText,
  barangay: draft.barangay,
  city: draft.city,
  province: draft.province,
  latitude: draft.latitude,
  longitude: draft.longitude,
});

const SHORTEST_STREET = 5;
const LONGEST_AREA_LABEL = 200;

export const hasStreet = ({ addressText }: Pick<RequestPlace, 'addressText'>): boolean =>
  addressText.trim().length >= SHORTEST_STREET;

export function townCentreFor(
  city: string,
  province: string,
  areas: readonly ServiceArea[],
): MapPoint | null {
  if (!city.trim() || !province.trim()) return null;
  const area = areas.find(
    (one) =>
      isSameProvinceName(one.province, province) &&
      (isSameMunicipalityName(one.city, city) || isSameMunicipalityName(one.name, city)),
  );
  if (area) return centreOf(area);
  const town = resolveKnownMunicipality(city, province);
  return town && { latitude: town.lat, longitude: town.lng };
}

/** The point of the job, the middle of its town where there is nothing closer, or of the area that the town belongs to. */
export function pointOf(
  place: RequestPlace,
  areas: readonly ServiceArea[],
  townAreaId: string | null,
): MapPoint | null {
  const { latitude, longitude, city, province } = place;
  if (latitude !== null && longitude !== null) return { latitude, longitude };
  const area = townAreaId && areas.find(({ id }) => publicDirectoryId(id) === townAreaId);
  return townCentreFor(city, province, areas) ?? (area ? centreOf(area) : null);
}

export const isPlaceComplete = (place: RequestPlace, point: MapPoint | null): boolean =>
  point !== null &&
  hasStreet(place) &&
  [place.barangay, place.city, place.province].every((name) => name.trim() !== '');

export const areaLabelOf = ({ city, province }: RequestPlace): string | null =>
  city.trim() && province.trim()
    ? `${city.trim()}, ${province.trim()}`.slice(0, LONGEST_AREA_LABEL)
    : null;

const isSameText = (a: string, b: string) => normalizePlace(a) === normalizePlace(b);

/** Fills what is still empty, unless what is there speaks of another place than the saved address. */
export function withSavedAddress(
  place: RequestPlace,
  saved: SavedAddress & MapPoint,
): RequestPlace {
  const street = hasStreet(place) ? place.addressText : '';
  const agrees = (given: string, known: string, isSame: (a: string, b: string) => boolean) =>
    !given.trim() || isSame(given, known);
  const isElsewhere =
    !agrees(place.province, saved.province, isSameProvinceName) ||
    !agrees(place.city, saved.city, isSameMunicipalityName) ||
    !agrees(place.barangay, saved.barangay, isSameText) ||
    !agrees(street, saved.fullAddress, isSameText);
  const hasPoint = place.latitude !== null && place.longitude !== null;
  // A point alone, from the device, may lie anywhere.
  if (isElsewhere || (hasPoint && !place.city.trim())) return place;
  return {
    ...place,
    addressText: street || saved.fullAddress,
    barangay: place.barangay.trim() || saved.barangay,
    city: place.city.trim() || saved.city,
    province: place.province.trim() || saved.province,
    ...(hasPoint ? {} : { latitude: saved.latitude, longitude: saved.longitude }),
  };
}
