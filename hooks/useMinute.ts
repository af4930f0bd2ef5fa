import { useSyncExternalStore } from 'react';

const MINUTE_MS = 60_000;
const CHECK_MS = 10_000;

const everyCheck = (onCheck: () => void) => {
  const timer = setInterval(onCheck, CHECK_MS);
  return () => clearInterval(timer);
};

const startOfMinute = () => Math.floor(Date.now() / MINUTE_MS) * MINUTE_MS;

/** The minute that has begun, for what depends on the time of day: it is drawn anew when the next one begins. */
export function useMinute(): number {
  return useSyncExternalStore(everyCheck, startOfMinute);
}
