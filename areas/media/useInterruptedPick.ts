import { useEffect, useEffectEvent } from 'react';

import type { PickerAsset } from '@/platform/photo-picker';
import { interruptedPick } from '@/services/media/image-picker-loader';

type InterruptedPick = { formId: string; kind: 'photo' | 'video'; picked: PickerAsset };

/** Cheap phones end the app behind their camera. What was taken for one of these forms is there when the screen opens again. */
export function useInterruptedPick(
  formIds: readonly string[],
  onPicked: (pick: InterruptedPick) => void,
): void {
  const takeUp = useEffectEvent(async () => {
    for (const formId of formIds) {
      const pick = interruptedPick(formId);
      const [picked] = (await pick?.take()) ?? [];
      if (pick && picked) onPicked({ formId, kind: pick.kind, picked });
    }
  });
  useEffect(() => void takeUp().catch(() => {}), []);
}
