import { useSyncExternalStore } from 'react';

const TICK_MS = 500;
const STEP_MS = 100;

const everyTick = (onTick: () => void) => {
  const timer = setInterval(onTick, TICK_MS);
  return () => clearInterval(timer);
};

/** Rounded up, so that a wait which has just begun never reads a second too long. */
const currentStep = () => Math.ceil(Date.now() / STEP_MS) * STEP_MS;

/** The time, for a screen with a running clock: it is drawn anew twice a second. */
export function useNow(): number {
  return useSyncExternalStore(everyTick, currentStep);
}
