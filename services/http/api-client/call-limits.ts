export type CallLimits = {
  /** Handed to the network, so that it stops working on a call that nobody waits for. */
  signal: AbortSignal;
  /** Settles as the work does, or fails the moment the call is over. */
  race<T>(work: Promise<T>): Promise<T>;
  release(): void;
};

/** The two ways in which a call ends early: its time passes, or its caller gives it up. */
export function limitCall(timeoutMs: number, callerSignal: AbortSignal | undefined): CallLimits {
  const controller = new AbortController();
  let end: (reason: unknown) => void = () => {};
  const ended = new Promise<never>((_, reject) => {
    end = (reason) => {
      reject(reason);
      controller.abort();
    };
  });
  // Nobody may be waiting at the moment it fails.
  ended.catch(() => {});

  const onCallerAbort = () => end(callerSignal?.reason ?? abortError());
  const timer = setTimeout(() => end(abortError()), timeoutMs);
  if (callerSignal?.aborted) onCallerAbort();
  else callerSignal?.addEventListener('abort', onCallerAbort);

  return {
    signal: controller.signal,
    race: (work) => Promise.race([ended, work]),
    release() {
      clearTimeout(timer);
      callerSignal?.removeEventListener('abort', onCallerAbort);
    },
  };
}

function abortError(): Error {
  return Object.assign(new Error('The request was aborted.'), { name: 'AbortError' });
}
