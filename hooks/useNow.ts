import { useSyncExternalStore } from 'react';

import { MINUTE_MS } from '@/utils/manila-clock';

const STEP_MS = 100;

/** One timer for all that follow it, which runs while there are any. */
function every(intervalMs: number) {
  const followers = new Set<() => void>();
  let timer: ReturnType<typeof setInterval>;
  return (onTick: () => void) => {
    if (followers.size === 0)
      timer = setInterval(() => followers.forEach((follower) => follower()), intervalMs);
    followers.add(onTick);
    return () => {
      followers.delete(onTick);
      if (followers.size === 0) clearInterval(timer);
    };
  };
}

export const onHalfSecond = every(500);
const onTenSeconds = every(10_000);

let heldStep: number | null = null;

/**
 * Rounded up, so that a wait which has just begun never reads a second too long. It stands still while a screen is drawn:
 * on a slow phone that takes longer than a step, and the screen would be drawn anew until React gives up.
 */
function currentStep(): number {
  if (heldStep === null) void Promise.resolve().then(() => (heldStep = null));
  return (heldStep ??= Math.ceil(Date.now() / STEP_MS) * STEP_MS);
}

const onNextStep = (onTick: () => void) =>
  onHalfSecond(() => {
    heldStep = null;
    onTick();
  });

const startOfMinute = () => Math.floor(Date.now() / MINUTE_MS) * MINUTE_MS;

/** The time, for a screen with a running clock: it is drawn anew twice a second. */
export function useNow(): number {
  return useSyncExternalStore(onNextStep, currentStep);
}

/** The minute that has begun, for what depends on the time of day: it is drawn anew when the next one begins. */
export function useMinute(): number {
  return useSyncExternalStore(onTenSeconds, startOfMinute);
}

const never = () => () => {};

/** The minute in which the caller is drawn. The next one alone doesn't draw it anew. */
export function useDrawnMinute(): number {
  return useSyncExternalStore(never, startOfMinute);
}
