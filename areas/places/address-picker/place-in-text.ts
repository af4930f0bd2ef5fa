/** What a typed address says about the street, the town and the service areas. */
import type { MapPoint } from '@/platform/map';
import {
  findNearestConfiguredArea,
  isConfiguredAreaNameOnly,
  isSameMunicipalityName,
  isSameProvinceName,
  matchConfiguredAreasForQuery,
  resolveKnownMunicipality,
} from '@/services/places/ph-place-matching';
import { centreOf, type ServiceArea } from '@/services/places/service-areas.service';

export type Areas = readonly ServiceArea[];

export type Town = { city: string; province: string };

/** Where a town lies, as far as a service area or the app's own list tells. */
export function centreOfTown({ city, province }: Town, areas: Areas): MapPoint | null {
  const area = areas.find(
    (one) =>
      isSameMunicipalityName(one.city, city) &&
      (!province || isSameProvinceName(one.province, province)),
  );
  if (area) return centreOf(area);
  const town = resolveKnownMunicipality(city, province);
  return town && { latitude: town.lat, longitude: town.lng };
}

/** What was typed, unless it only names an area. */
export const typedStreet = (searchText: string, areas: Areas): string =>
  isConfiguredAreaNameOnly(searchText, areas) ? '' : searchText.trim();

/** The areas whose town stands in the text, each told by a part of its own when the text holds a street as well. */
export function areasNamed(text: string, areas: Areas, besideStreet = false): ServiceArea[] {
  const has = (part: string, area: ServiceArea) =>
    part.toLowerCase().includes(area.city.toLowerCase());
  return matchConfiguredAreasForQuery(text, areas).filter((area) =>
    besideStreet
      ? text
          .split(',')
          .map((part) => part.trim())
          .some((part) => has(part, area) && isConfiguredAreaNameOnly(part, [area]))
      : has(text, area),
  );
}

/** The area that a pin lies in: of several, the one that the text names, or else the nearest. */
export const areaAtPin = ({ latitude, longitude }: MapPoint, text: string, areas: Areas) =>
  findNearestConfiguredArea(latitude, longitude, areasNamed(text, areas)) ??
  findNearestConfiguredArea(latitude, longitude, areas);
