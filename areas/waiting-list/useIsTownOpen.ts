import { usePlaceOptions } from '@/areas/places/usePlaceOptions';
import { prefilledCity } from '@/areas/waiting-list/waitlist-form/rules';
import type { WaitlistPlace } from '@/services/places/waitlist-flow.store';

/** Whether the town itself is open, whatever is missing at the one address there. Undefined where that isn't known. */
export function useIsTownOpen(place: WaitlistPlace | null | undefined): boolean | undefined {
  const { localities } = usePlaceOptions(place?.province);
  return place ? prefilledCity(place, localities)?.open : undefined;
}
