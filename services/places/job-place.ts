import type { MapPoint } from '@/platform/map.types';

/** Where a job is, as the service is told. The city and the province may be empty texts. */
export interface JobPlace extends MapPoint {
  address: string;
  barangay: string;
  city: string;
  province: string;
}

/** The same as far as it is known, to a draft, a saved address or an earlier booking. */
export type KnownPlace = { [Part in keyof JobPlace]?: JobPlace[Part] | null };

/** Null until a Service Provider can be sent there: to an address with its barangay and its point on the map. */
export function jobPlaceOf(place: KnownPlace): JobPlace | null {
  const { address, barangay, city, province, latitude, longitude } = place;
  if (!address || !barangay || latitude == null || longitude == null) return null;
  return { address, barangay, city: city ?? '', province: province ?? '', latitude, longitude };
}
