import { useNavigation, useRoute } from 'expo-router';
import { useEffect, useEffectEvent, useRef } from 'react';

import { useCloseAbove } from '@/hooks/useCloseAbove';
import { useScreenFocused } from '@/hooks/useScreenFocused';
import { comeBackTo, switchSideTo } from '@/services/account/switch-side';
import type { Side } from '@/services/account/profile-switch.store';
import type { StackNavigation } from '@/utils/close-above';

/**
 * Whoever has these screens in front is on their side. To open them from the other one is a switch, which is told; to come
 * back to them is none. `isOver` says whether what was open before lies below.
 */
export function useSideOfScreens(side: Side, isOver: () => boolean): void {
  const isFocused = useScreenFocused();
  const wayBack = useWayBack();
  const wasOpened = useRef(false);
  const follow = useEffectEvent(() => {
    if (!wasOpened.current) switchSideTo(side, isOver() ? wayBack() : undefined);
    comeBackTo(side);
    wasOpened.current = true;
  });
  useEffect(() => {
    if (isFocused) follow();
  }, [isFocused, side]);
}

/** Comes back to what lies below these screens now, however far the person goes on from here. */
function useWayBack(): () => (() => boolean) | undefined {
  const navigation = useNavigation<StackNavigation>();
  const closeAbove = useCloseAbove();
  const { key } = useRoute();
  return () => {
    const { routes } = navigation.getState();
    const below = routes[routes.findIndex((route) => route.key === key) - 1];
    return below && (() => closeAbove(below.key));
  };
}
