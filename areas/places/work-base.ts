/** The spot that a Service Provider works from: where the phone is, or what a pasted link says. A text tells why not. */
import { parseMapPin } from '@/areas/places/map-pin';
import { freshPosition } from '@/areas/places/useLocation';
import { requestLocationPermission } from '@/platform/location';
import type { MapPoint } from '@/platform/map.types';

const NOT_FOUND = "Couldn't get your location. Try again.";

export async function workBaseOfPhone(): Promise<MapPoint | string> {
  try {
    if (!(await requestLocationPermission())) return 'Allow location access to set where you work.';
    const position = await freshPosition('balanced');
    return position ? pointOf(position) : NOT_FOUND;
  } catch {
    return NOT_FOUND;
  }
}

export function workBaseOfText(text: string): MapPoint | string {
  const found = parseMapPin(text.trim());
  if (found.kind === 'pin') return pointOf(found);
  return found.kind === 'outside'
    ? 'That pin is outside the Philippines.'
    : 'Paste a pin or link copied from Google Maps.';
}

const pointOf = ({ latitude, longitude }: MapPoint): MapPoint => ({ latitude, longitude });
