/** A circle on the map; without a numeric `radiusKm` it has no edge. */
export interface MapCircle {
  centerLat: number;
  centerLng: number;
  radiusKm?: number | null;
}

const EARTH_DIAMETER_KM = 12742;

const radians = (degrees: number) => (degrees * Math.PI) / 180;

/** As the crow flies. */
export function distanceKm(latitude: number, longitude: number, centre: MapCircle): number {
  const height = Math.sin(radians(centre.centerLat - latitude) / 2);
  const width = Math.sin(radians(centre.centerLng - longitude) / 2);
  const a =
    height * height +
    Math.cos(radians(latitude)) * Math.cos(radians(centre.centerLat)) * width * width;
  return EARTH_DIAMETER_KM * Math.atan2(Math.sqrt(a), Math.sqrt(1 - a));
}

export const isInCircle = (latitude: number, longitude: number, circle: MapCircle): boolean =>
  typeof circle.radiusKm !== 'number' || distanceKm(latitude, longitude, circle) <= circle.radiusKm;
