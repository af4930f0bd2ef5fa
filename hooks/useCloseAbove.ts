import { useNavigation, useNavigationContainerRef } from 'expo-router';
import { useCallback } from 'react';

import { closeAbove, type StackNavigation } from '@/utils/close-above';

/** For `closeAbove`, from the screen around the caller. */
export function useCloseAbove(): (routeKey: string) => boolean {
  const navigation = useNavigation<StackNavigation>();
  const app = useNavigationContainerRef();
  return useCallback((routeKey) => closeAbove(navigation, routeKey, app), [navigation, app]);
}
