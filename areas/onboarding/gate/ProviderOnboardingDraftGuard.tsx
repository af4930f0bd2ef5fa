import type { ReactNode } from 'react';

import { ReturnTo } from '@/areas/onboarding/gate/ReturnTo';
import { getProviderOnboardingDraftRedirect } from '@/areas/onboarding/gate/unfinished-step';
import { Routes } from '@/constants/routes';
import { useOnboardingStore } from '@/services/onboarding/onboarding.store';
import { websiteEntry } from '@/services/places/website-entry.service';

type GuardProps = { routeName: string; children: ReactNode };

/** Sends whoever opens a step too early back to the first one that isn't finished. */
export function ProviderOnboardingDraftGuard({ routeName, children }: GuardProps) {
  const form = useOnboardingStore();
  const isUntouched = form.businessName === '' && form.categoryIds.length === 0;
  // The place is checked where people choose to apply.
  const hasSkippedPlace =
    routeName === 'categories' && isUntouched && !websiteEntry('provider-application')?.areaId;
  const earlier = hasSkippedPlace
    ? Routes.PROVIDER_ONBOARDING.ROLE_SELECT
    : getProviderOnboardingDraftRedirect(routeName, form);
  return earlier ? <ReturnTo href={earlier} /> : children;
}
