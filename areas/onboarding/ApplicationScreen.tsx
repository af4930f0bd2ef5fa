import { usePathname } from 'expo-router';
import type { ReactNode } from 'react';

import { ProviderApplicationSessionGate } from '@/areas/onboarding/gate/ProviderApplicationSessionGate';
import { ProviderOnboardingDraftGuard } from '@/areas/onboarding/gate/ProviderOnboardingDraftGuard';

type ApplicationScreenProps = { routeName: string; children: ReactNode };

/**
 * Stands around every screen of the application. One that lies under another screen isn't drawn: it begins anew from the
 * form when it is come back to, so no two steps ever hold answers of their own.
 */
export function ApplicationScreen({ routeName, children }: ApplicationScreenProps) {
  if (usePathname() !== `/provider-onboarding/${routeName}`) return null;
  return (
    <ProviderApplicationSessionGate routeName={routeName}>
      <ProviderOnboardingDraftGuard routeName={routeName}>{children}</ProviderOnboardingDraftGuard>
    </ProviderApplicationSessionGate>
  );
}
