import { useNavigation, useRoute } from 'expo-router';
import { useSyncExternalStore, type ReactNode } from 'react';

import { ProviderApplicationSessionGate } from '@/areas/onboarding/gate/ProviderApplicationSessionGate';
import { ProviderOnboardingDraftGuard } from '@/areas/onboarding/gate/ProviderOnboardingDraftGuard';
import { useBackToFirstCopy } from '@/hooks/useBackToFirstCopy';

type ApplicationScreenProps = { routeName: string; children: ReactNode };

/**
 * Stands around every screen of the application. Only the last one is drawn: one that lies under another begins anew from
 * the form when it is come back to, so no two steps ever hold answers of their own.
 */
export function ApplicationScreen({ routeName, children }: ApplicationScreenProps) {
  useBackToFirstCopy(routeName);
  if (!useIsLast()) return null;
  return (
    <ProviderApplicationSessionGate routeName={routeName}>
      <ProviderOnboardingDraftGuard routeName={routeName}>{children}</ProviderOnboardingDraftGuard>
    </ProviderApplicationSessionGate>
  );
}

/** Also while something else lies over the application, such as Help: a photo that is on its way from here arrives. */
function useIsLast(): boolean {
  const navigation = useNavigation();
  const { key } = useRoute();
  return useSyncExternalStore(
    (onChange) => navigation.addListener('state', onChange),
    () => navigation.getState()?.routes.at(-1)?.key === key,
  );
}
