/** Places as the waiting list knows them. */
import type { KnownPlace } from '@/services/places/job-place';
import { hasPin } from '@/services/places/saved-addresses.service';
import type { WaitlistPlace } from '@/services/places/waitlist-flow.store';
import { roundCoordinate, type CoveragePreview } from '@/services/places/waitlist.service';

export function placeOfAddress(address: KnownPlace): WaitlistPlace {
  const { province, city } = address;
  const barangay = address.barangay?.trim();
  return {
    province: province ?? '',
    cityMunicipality: city ?? '',
    ...(barangay ? { barangay } : {}),
    ...(hasPin(address)
      ? { lat: roundCoordinate(address.latitude), lng: roundCoordinate(address.longitude) }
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
