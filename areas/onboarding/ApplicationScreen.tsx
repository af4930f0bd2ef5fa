import { useFocusEffect, useNavigation } from 'expo-router';
import { useCallback, type ReactNode } from 'react';

import { ProviderApplicationSessionGate } from '@/areas/onboarding/gate/ProviderApplicationSessionGate';
import { ProviderOnboardingDraftGuard } from '@/areas/onboarding/gate/ProviderOnboardingDraftGuard';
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

/** Whoever comes into the application a second time goes back down to the same screen, where it lies below. */
function useOneBelow(routeName: string): void {
  const navigation = useNavigation();
  useFocusEffect(
    useCallback(() => {
      const { routes = [], index = 0 } = navigation.getState() ?? {};
      const below = routes.findIndex(({ name }) => name === routeName);
      if (below >= 0 && below < index)
        navigation.dispatch({ type: 'POP', payload: { count: index - below } });
    }, [navigation, routeName]),
  );
}
