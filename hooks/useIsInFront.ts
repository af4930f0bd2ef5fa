import { useNavigation } from 'expo-router';

import { useIsMounted } from '@/hooks/useIsMounted';

/**
 * For late answers that open or close a screen: whether the one that asked is still in front. Somebody who has opened a
 * notice meanwhile would be torn away from it.
 */
export function useIsInFront(): () => boolean {
  const navigation = useNavigation();
  const isMounted = useIsMounted();
  return () => isMounted() && navigation.isFocused();
}
