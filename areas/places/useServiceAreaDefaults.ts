import { queryOptions, useQuery } from '@tanstack/react-query';

import { useSteadyRead } from '@/hooks/useSteadyRead';
import type { MapRegion } from '@/platform/map';
import { SERVICE_AREAS_KEY } from '@/services/places/open-places.cache';
import { getActiveServiceAreas, type ServiceArea } from '@/services/places/service-areas.service';

/** Cebu City. */
export const FALLBACK_REGION: MapRegion = {
  latitude: 10.3157,
  longitude: 123.8854,
  latitudeDelta: 0.05,
  longitudeDelta: 0.05,
};

const KM_PER_DEGREE = 111;

/** The whole area with a little around it. */
export function regionForArea(
  area: Pick<ServiceArea, 'centerLat' | 'centerLng' | 'radiusKm'>,
): MapRegion {
  const span = (Number(area.radiusKm ?? NaN) / KM_PER_DEGREE) * 2.2;
  // A native map breaks on a span that is no number.
  const delta = Number.isFinite(span)
    ? Math.min(1.5, Math.max(0.03, span))
    : FALLBACK_REGION.latitudeDelta;
  return {
    latitude: area.centerLat,
    longitude: area.centerLng,
    latitudeDelta: delta,
    longitudeDelta: delta,
  };
}

export const serviceAreasQuery = queryOptions({
  queryKey: SERVICE_AREAS_KEY,
  queryFn: getActiveServiceAreas,
  staleTime: 1800000,
});

const NO_AREAS: ServiceArea[] = [];

/** The active service areas, and where a map opens. */
export function useServiceAreaDefaults() {
  const read = useQuery(serviceAreasQuery);
  const { data: areas = NO_AREAS, isLoading, isLoadingError, isFetching, refetch } = read;
  const { isLoadingError: hasFailed } = useSteadyRead(read);
  const defaultArea = areas.find((area) => area.isDefault) ?? areas[0] ?? null;
  return {
    areas,
    defaultArea,
    defaultRegion: defaultArea ? regionForArea(defaultArea) : FALLBACK_REGION,
    isLoading,
    // Areas that couldn't be read again are still known.
    isError: isLoadingError,
    /** Also while they are tried again. */
    hasFailed,
    isFetching,
    refetch: () => void refetch(),
  };
}
