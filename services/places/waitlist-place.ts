/** Places as the waiting list knows them. */
import type { WaitlistPlace } from '@/services/places/waitlist-flow.store';
import { roundCoordinate, type CoveragePreview } from '@/services/places/waitlist.service';

type Address = {
  province?: string | null;
  city?: string | null;
  barangay?: string | null;
  latitude?: number | null;
  longitude?: number | null;
};

export function placeOfAddress(address: Address): WaitlistPlace {
  const { province, city, latitude, longitude } = address;
  const barangay = address.barangay?.trim();
  return {
    province: province ?? '',
    cityMunicipality: city ?? '',
    ...(barangay ? { barangay } : {}),
    ...(Number.isFinite(latitude) && Number.isFinite(longitude)
      ? { lat: roundCoordinate(Number(latitude)), lng: roundCoordinate(Number(longitude)) }
      : {}),
  };
}

export const placeOfTown = ({
  id,
  name,
  province,
}: NonNullable<CoveragePreview['place']>): WaitlistPlace => ({
  localityId: id,
  cityMunicipality: name,
  province,
});

/** For those who wait for one service only. */
export const placeForService = (
  place: WaitlistPlace,
  categoryId: string,
  serviceSlug: string | null | undefined,
): WaitlistPlace => ({
  ...place,
  serviceCategoryIds: [categoryId],
  ...(serviceSlug ? { serviceSlug } : {}),
});
