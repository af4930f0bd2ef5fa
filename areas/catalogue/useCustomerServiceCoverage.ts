import { useQuery } from '@tanstack/react-query';
import { useShallow } from 'zustand/react/shallow';

import { useClosedHereCategoryIds } from '@/areas/catalogue/useClosedHereCategoryIds';
import type { KnownPlace } from '@/services/places/job-place';
import { savedAddressesQuery } from '@/services/places/saved-addresses.cache';
import { pickJobAddress } from '@/services/places/saved-addresses.service';
import { placeOfAddress } from '@/services/places/waitlist-place';
import { useBookingStore } from '@/services/requests/booking.store';
import { MINUTE_MS } from '@/utils/manila-clock';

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
  const addressesQuery = useQuery({ ...savedAddressesQuery, staleTime: 5 * MINUTE_MS });
  const addresses = addressesQuery.data ?? [];

  const isDrafted = Boolean(draft.address);
  /** The job address, where it is a saved one. */
  const saved = isDrafted
    ? addresses.find(({ id }) => id === draft.savedAddressId)
    : pickJobAddress(addresses);
  const jobPlace: KnownPlace | null = isDrafted ? draft : (saved ?? null);
  const coverage = useClosedHereCategoryIds(jobPlace);

  // An address without a pin is shown as well, though nothing is known about it.
  const anyAddress = addresses.find(({ isDefault }) => isDefault) ?? addresses[0];
  const shown = saved ?? (isDrafted ? undefined : anyAddress);
  const city = isDrafted ? draft.city : shown?.city;

  return {
    addressesQuery,
    coverage,
    addressLabel: shown?.label || (isDrafted ? city || draft.address : undefined),
    addressCity: (shown && city) || undefined,
    /** The job address, when no service area holds it. */
    outsideAreas: coverage.outsideEveryArea && jobPlace ? placeOfAddress(jobPlace) : null,
    /** Where a customer waits for a category that is still to come. */
    waitlistPlace: saved?.province && saved.city ? placeOfAddress(saved) : null,
  };
}

export type CustomerServiceCoverage = ReturnType<typeof useCustomerServiceCoverage>;
