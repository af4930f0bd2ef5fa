import { useEffect, useRef, useState } from 'react';

const SECOND_MS = 1000;

/** Whole seconds until a wait is over. It keeps to the clock, so time in the background counts too. */
export function useCountdown(seconds: number) {
  const [left, setLeft] = useState(seconds);
  const endsAt = useRef<number | null>(null);
  const isRunning = left > 0;

  useEffect(() => {
    if (!isRunning) return;
    endsAt.current ??= Date.now() + seconds * SECOND_MS;
    const timer = setInterval(() => {
      setLeft(Math.max(0, Math.round(((endsAt.current ?? 0) - Date.now()) / SECOND_MS)));
    }, SECOND_MS);
    return () => clearInterval(timer);
  }, [isRunning, seconds]);

  const restart = () => {
    endsAt.current = Date.now() + seconds * SECOND_MS;
    setLeft(seconds);
  };
  return { left, restart };
}
