import { useQuery } from '@tanstack/react-query';

import { myWaitlistQuery } from '@/services/places/waitlist.cache';

/** For whom the app can't tell whether they joined just now or long ago. */
export const WAITLIST_KEPT_FIRST =
  'We have your details. If you were already on the list, we kept your first sign-up.';

/** The places for which the signed-in person waits. */
export const useMyWaitlistEntries = (enabled: boolean) => useQuery({ ...myWaitlistQuery, enabled });
