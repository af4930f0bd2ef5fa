import { useNavigation, type NativeStackNavigationProp } from 'expo-router';
import { useEffect, useRef } from 'react';

import { useAuthStore } from '@/services/session/auth.store';

/** What a visitor may have open, and comes back to once they have signed in. */
const OPEN_TO_VISITORS: ReadonlySet<string> = new Set([
  'request',
  'waitlist',
  'legal',
  'join/[token]',
  'payment/return',
]);

/**
 * Behind sign-in may lie another one, which a link or a tapped notification has covered, or the screens of the account
 * that left. Whoever signs in must not come back to either, wherever they land.
 */
export function useLeaveNothingBehind(): void {
  const navigation = useNavigation<NativeStackNavigationProp<Record<string, object | undefined>>>();
  const isAuthenticated = useAuthStore((state) => state.isAuthenticated);
  const wasAuthenticated = useRef(isAuthenticated);

  useEffect(() => {
    const hasSignedIn = isAuthenticated && !wasAuthenticated.current;
    wasAuthenticated.current = isAuthenticated;
    if (!hasSignedIn) return;
    const state = navigation.getState();
    const routes = state.routes.filter(
      ({ name }, index) => index === state.index || OPEN_TO_VISITORS.has(name),
    );
    if (routes.length < state.routes.length)
      navigation.reset({ ...state, index: routes.length - 1, routes });
  }, [isAuthenticated, navigation]);
}
