import type { ReactNode } from 'react';

import { ProviderApplicationSessionGate } from '@/areas/onboarding/gate/ProviderApplicationSessionGate';
import { ProviderOnboardingDraftGuard } from '@/areas/onboarding/gate/ProviderOnboardingDraftGuard';
import { useOneBelow } from '@/hooks/useOneBelow';
import { useScreenFocused } from '@/hooks/useScreenFocused';

type ApplicationScreenProps = { routeName: string; children: ReactNode };

/**
 * Stands around every screen of the application. Only the one in front is drawn: one that lies under another begins anew
 * from the form when it is come back to, so no two steps ever hold answers of their own.
 */
export function ApplicationScreen({ routeName, children }: ApplicationScreenProps) {
  useOneBelow(routeName);
  if (!useScreenFocused()) return null;
  return (
    <ProviderApplicationSessionGate routeName={routeName}>
      <ProviderOnboardingDraftGuard routeName={routeName}>{children}</ProviderOnboardingDraftGuard>
    </ProviderApplicationSessionGate>
  );
}
