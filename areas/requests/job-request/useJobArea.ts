import { useQuery } from '@tanstack/react-query';
import { useEffect, useState } from 'react';

import { useClosedHereCategoryIds } from '@/areas/catalogue/useClosedHereCategoryIds';
import type { FormStart } from '@/areas/requests/job-request/form-start';
import { useRequestAreaPreflight } from '@/areas/requests/useRequestAreaPreflight';
import { useScreenFocused } from '@/hooks/useScreenFocused';
import type { MapPoint } from '@/platform/map.types';
import { jobPlaceOf } from '@/services/places/job-place';
import { savedAddressesQuery } from '@/services/places/saved-addresses.cache';
import { pickJobAddress, type SavedAddress } from '@/services/places/saved-addresses.service';
import { useBookingStore } from '@/services/requests/booking.store';
import type { JobLocation } from '@/services/requests/request-area.service';
import type { RequestDraft } from '@/services/requests/request-draft';

/** A service that was refused at a pin when the request was sent. */
interface RefusedHere extends MapPoint {
  categoryId: string;
  refusedAt: number;
  /** The service's reason. */
  words: string;
}

const isSameName = (one: string, other: string) =>
  one.trim().toLowerCase() === other.trim().toLowerCase();

type TownPlace = { cityMunicipality: string; province: string };

/** The saved address that a form may put in by itself. */
function addressToChoose(
  addresses: readonly SavedAddress[],
  { resumed }: FormStart,
  hasCheckedTown: boolean,
  town: TownPlace | undefined,
) {
  if (resumed?.needsNewAddress) return null;
  const wanted = resumed?.savedAddressId;
  return pickJobAddress(
    addresses.filter(
      ({ id, fullAddress, city, province }) =>
        fullAddress.trim() !== '' &&
        (!wanted || id === wanted) &&
        (!hasCheckedTown ||
          (town && isSameName(city, town.cityMunicipality) && isSameName(province, town.province))),
    ),
  );
}

/** Where the job is, and whether the service can be asked for there. */
export function useJobArea(start: FormStart, draft: RequestDraft, slug: string | null) {
  const { categoryId } = draft;
  const [town, setTown] = useState(start.resumed?.checkedLocalityId ?? start.entryTown);
  const [autoAddress, setAutoAddress] = useState<SavedAddress | null>(null);
  const [refusedHere, setRefusedHere] = useState<RefusedHere | null>(null);

  const jobPlace = jobPlaceOf(draft);
  const location = categoryId && jobPlace ? { categoryId, ...jobPlace } : null;
  const addresses = useQuery({
    ...savedAddressesQuery,
    enabled: !draft.address && categoryId !== null,
  });
  const isLoading = !draft.address && categoryId !== null && addresses.isLoading;
  const check = useRequestAreaPreflight(
    start.owner,
    categoryId,
    slug,
    draft.subcategoryId,
    location,
    town,
    isLoading,
  );

  const townPlace = town && !draft.address ? check.place : undefined;
  // Once only: whoever removes the address again doesn't want it back.
  const mayChoose = !draft.address && !autoAddress && categoryId !== null;
  const found = mayChoose
    ? addressToChoose(addresses.data ?? [], start, town !== null, townPlace)
    : null;
  if (found) setAutoAddress(found);
  const [isPutIn, setIsPutIn] = useState(false);
  if (autoAddress && draft.address && !isPutIn) setIsPutIn(true);
  const isFocused = useScreenFocused();
  useEffect(() => {
    if (autoAddress && !isPutIn && isFocused)
      useBookingStore.getState().chooseRequestAddress(autoAddress);
  }, [autoAddress, isPutIn, isFocused]);
  // The address that is being put in needs a check of its own.
  const state = autoAddress && !isPutIn ? 'checking' : check.state;
  // Whoever had typed an address before finds the form again, which asks for it; its place is checked then.
  const needsNewAddress = start.resumed?.needsNewAddress === true;
  const [hasContinued, setHasContinued] = useState(needsNewAddress);
  if (state === 'continue' && !hasContinued) setHasContinued(true);
  const isRechecking = hasContinued && state === 'checking';
  const isAddressAwaited = needsNewAddress && state === 'pick';

  const closed = useClosedHereCategoryIds(location);
  const refusal =
    refusedHere !== null &&
    location !== null &&
    refusedHere.categoryId === location.categoryId &&
    refusedHere.latitude === location.latitude &&
    refusedHere.longitude === location.longitude
      ? refusedHere
      : null;
  // A newer list decides alone.
  const isRefusedHere = refusal !== null && refusal.refusedAt >= closed.dataUpdatedAt;

  return {
    location,
    /** An address is there, but no exact place. */
    isPinMissing: Boolean(draft.address) && !jobPlace,
    state,
    place: check.place,
    retry: check.retry,
    isRechecking,
    isGateShown: state !== 'continue' && !isRechecking && !isAddressAwaited,
    town,
    setTown,
    townPlace,
    autoAddressId: autoAddress?.id ?? null,
    closedHere: location !== null && (closed.closedIds.has(location.categoryId) || isRefusedHere),
    /** What the service said when it refused a request for this place. */
    refusalWords: refusal?.words ?? null,
    noteRefusal: ({ categoryId, latitude, longitude }: JobLocation, words: string) =>
      setRefusedHere({ categoryId, latitude, longitude, refusedAt: Date.now(), words }),
    clearRefusal: () => setRefusedHere(null),
  };
}

export type JobArea = ReturnType<typeof useJobArea>;
