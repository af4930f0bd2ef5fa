import { useRef, useState } from 'react';

/**
 * For a press that must not run twice. It is held at once: a second tap may come before the button is drawn as busy.
 * `run` does nothing while an earlier one goes on.
 */
export function useOneAtATime() {
  const isRunning = useRef(false);
  const [isBusy, setIsBusy] = useState(false);

  async function run(work: () => Promise<void>): Promise<void> {
    if (isRunning.current) return;
    isRunning.current = true;
    setIsBusy(true);
    try {
      await work();
    } finally {
      isRunning.current = false;
      setIsBusy(false);
    }
  }

  return { isBusy, run };
}
