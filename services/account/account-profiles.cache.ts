import type { QueryClient } from '@tanstack/react-query';

import { ACCOUNT_PROFILES_KEY } from '@/services/account/account-profiles.service';
import { markStale } from '@/utils/mark-stale';

/** The service sends the person's photo with their profiles. */
export const profilePhotoChanged = (queryClient: QueryClient) =>
  markStale(queryClient, [ACCOUNT_PROFILES_KEY]);
