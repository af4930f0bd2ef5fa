import { useEffect, useEffectEvent } from 'react';

import { useIsMounted } from '@/hooks/useIsMounted';
import { interruptedPick, type InterruptedPick } from '@/services/media/image-picker-loader';

/**
 * Cheap phones end the app behind their camera. What was picked for one of these forms is there when its screen opens
 * again; until `take` is called it stays for the next time.
 */
export function useInterruptedPick(
  formIds: readonly string[],
  takeUp: (pick: InterruptedPick) => Promise<void>,
): void {
  const isMounted = useIsMounted();
  const look = useEffectEvent(async () => {
    const pick = isMounted() ? interruptedPick(formIds) : null;
    if (pick) await takeUp(pick);
  });
  useEffect(() => {
    // What stands around the screen learns a moment later that it is in front.
    Promise.resolve()
      .then(() => look())
      .catch(() => {});
  }, []);
}
