import { useQuery } from '@tanstack/react-query';

import { FORM_CHECK_OPTIONS } from '@/services/config/query-defaults';
import type { WaitlistPlace } from '@/services/places/waitlist-flow.store';
import { placeOfAddress, placeOfTown } from '@/services/places/waitlist-place';
import { previewCoverage, type CoveragePreview } from '@/services/places/waitlist.service';
import {
  checkRequestArea,
  type JobLocation,
  type RequestAreaAnswer,
} from '@/services/requests/request-area.service';
import { selectAreaContinuation } from '@/utils/public-slug-rules';

type RequestAreaState =
  | RequestAreaAnswer
  | 'checking'
  /** Neither an address nor a town yet. */
  | 'pick'
  /** The town check gave no clear answer. */
  | 'review'
  | 'error';

interface RequestAreaPreflight {
  state: RequestAreaState;
  place?: WaitlistPlace;
  retry: () => void;
}

function stateOfTown(
  localityId: string,
  serviceSlug: string,
  preview: CoveragePreview,
): RequestAreaState {
  const { next } = selectAreaContinuation({ role: 'customer', localityId, serviceSlug }, preview);
  if (next !== 'review') return next;
  if (preview.serviceStatus === 'unavailable') return 'choose_service';
  return preview.areaStatus === 'coming_soon' ? 'choose_area' : 'review';
}

/** Whether the service can be asked for at the job's address or, before there is one, in the chosen town. */
export function useRequestAreaPreflight(
  accountId: string | null,
  categoryId: string | null,
  serviceSlug: string | null,
  subcategoryId: string | null,
  location: JobLocation | null,
  localityId: string | null,
  addressesLoading: boolean,
): RequestAreaPreflight {
  // The account is a part of the keys: what was found out for one person is never shown to the next.
  const pin = useQuery({
    queryKey: [
      'request-area-pin',
      accountId,
      categoryId,
      subcategoryId,
      location?.latitude,
      location?.longitude,
      location?.city,
      location?.province,
    ],
    queryFn: () => {
      if (!location) throw new Error('There is no address to ask about.');
      return checkRequestArea(location, subcategoryId);
    },
    enabled: Boolean(accountId && categoryId && location),
    ...FORM_CHECK_OPTIONS,
    retry: false,
    staleTime: 0,
    gcTime: 0,
  });
  const town = useQuery({
    queryKey: ['request-area-town', accountId, categoryId, localityId, serviceSlug],
    queryFn: () => previewCoverage({ role: 'customer', localityId, serviceSlug }),
    enabled: Boolean(!location && accountId && categoryId && localityId && serviceSlug),
    ...FORM_CHECK_OPTIONS,
    retry: false,
    staleTime: 0,
  });

  if (location) {
    return {
      state: pin.isFetching ? 'checking' : pin.isError || !pin.data ? 'error' : pin.data,
      place: placeOfAddress(location),
      retry: () => void pin.refetch(),
    };
  }

  const known = town.data?.place;
  const state = (): RequestAreaState => {
    if (addressesLoading) return 'checking';
    if (!localityId) return 'pick';
    if (town.isFetching) return 'checking';
    if (!town.data || town.isError || !serviceSlug) return 'error';
    return stateOfTown(localityId, serviceSlug, town.data);
  };
  return {
    state: state(),
    ...(known && { place: placeOfTown(known) }),
    retry: () => void town.refetch(),
  };
}
