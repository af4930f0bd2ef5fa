import { useQuery } from '@tanstack/react-query';

import { waitlistPlaceKey } from '@/services/places/waitlist-place-key';
import { myWaitlistQuery } from '@/services/places/waitlist.cache';
import type { WaitlistEntry, WaitlistRole } from '@/services/places/waitlist.service';

/** For whom the app can't tell whether they joined just now or long ago. */
export const WAITLIST_KEPT_FIRST =
  'We have your details. If you were already on the list, we kept your first sign-up.';

/** The places for which the signed-in person waits. */
export const useMyWaitlistEntries = (enabled: boolean) => useQuery({ ...myWaitlistQuery, enabled });

export const onListFor = (
  entries: readonly WaitlistEntry[] | undefined,
  role: WaitlistRole,
  city: string,
): boolean =>
  (entries ?? []).some(
    (entry) =>
      entry.role === role && waitlistPlaceKey(entry.cityMunicipality) === waitlistPlaceKey(city),
  );
