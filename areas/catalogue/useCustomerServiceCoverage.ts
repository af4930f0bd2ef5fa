import { useQuery } from '@tanstack/react-query';
import { useShallow } from 'zustand/react/shallow';

import { useClosedHereCategoryIds } from '@/areas/catalogue/useClosedHereCategoryIds';
import type { KnownPlace } from '@/services/places/job-place';
import { savedAddressesQuery } from '@/services/places/saved-addresses.cache';
import { pickJobAddress, type SavedAddress } from '@/services/places/saved-addresses.service';
import { placeOfAddress } from '@/services/places/waitlist-place';
import { useBookingStore } from '@/services/requests/booking.store';

const ADDRESSES_STALE_MS = 300000;

/** What the catalogue offers at the job address: the one of the request draft, else a saved one. */
export function useCustomerServiceCoverage() {
  const draft = useBookingStore(
    useShallow(({ draft: { address, city, province, savedAddressId, latitude, longitude } }) => ({
      address,
      city,
      province,
      savedAddressId,
      latitude,
      longitude,
    })),
  );
  const addressesQuery = useQuery({
    ...savedAddressesQuery,
    staleTime: ADDRESSES_STALE_MS,
  });
  const addresses = Array.isArray(addressesQuery.data) ? addressesQuery.data : [];

  const draftAddress = draft.address || null;
  const savedOfDraft = draftAddress
    ? addresses.find(({ id }) => id === draft.savedAddressId)
    : undefined;
  const picked = draftAddress ? null : pickJobAddress(addresses);

  const jobPlace: KnownPlace | null = draftAddress ? draft : picked;
  const coverage = useClosedHereCategoryIds(jobPlace);

  // An address without a pin is shown as well, though nothing is known about it.
  const shown: SavedAddress | undefined = draftAddress
    ? savedOfDraft
    : (picked ?? addresses.find(({ isDefault }) => isDefault) ?? addresses[0]);
  const addressCity = shown ? (draftAddress ? draft.city : shown.city) || undefined : undefined;
  const addressLabel = shown?.label || (draftAddress ? draft.city || draftAddress : undefined);

  const known = draftAddress ? savedOfDraft : picked;

  return {
    addressesQuery,
    coverage,
    addressLabel,
    addressCity,
    /** The job address, when no service area holds it. */
    outsideAreas: coverage.outsideEveryArea && jobPlace ? placeOfAddress(jobPlace) : null,
    /** Where a customer waits for a category that is still to come. */
    waitlistPlace: known?.province && known.city ? placeOfAddress(known) : null,
  };
}

export type CustomerServiceCoverage = ReturnType<typeof useCustomerServiceCoverage>;
