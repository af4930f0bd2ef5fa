import { useEffect, useEffectEvent, useRef } from 'react';

import { useScreenFocused } from '@/hooks/useScreenFocused';
import { comeBackTo, goOverTo } from '@/services/account/go-over';
import type { Side } from '@/services/account/profile-switch.store';

/**
 * Whoever has these screens in front is on their side. To open them from the other one is a switch, which is told; to come
 * back to them is none. `isOver` says whether what was open before lies below.
 */
export function useSideOfScreens(side: Side, isOver: () => boolean): void {
  const isFocused = useScreenFocused();
  const wasOpened = useRef(false);
  const follow = useEffectEvent(() => {
    if (!wasOpened.current) goOverTo(side, { isOver: isOver() });
    comeBackTo(side);
    wasOpened.current = true;
  });
  useEffect(() => {
    if (isFocused) follow();
  }, [isFocused, side]);
}
