import { useEffect } from 'react';

import { keepScreenAwake, letScreenSleep } from '@/platform/keep-awake';

/** Keeps the screen on while `isNeeded`: a phone that goes to sleep takes the camera and the microphone away. */
export function useScreenAwake(tag: string, isNeeded: boolean): void {
  useEffect(() => {
    if (!isNeeded) return undefined;
    const kept = keepScreenAwake(tag);
    // A phone that refuses goes to sleep when it likes.
    kept.catch(() => {});
    return () => void kept.then(() => letScreenSleep(tag)).catch(() => {});
  }, [tag, isNeeded]);
}
