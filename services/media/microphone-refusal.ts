const REFUSALS = ['NotAllowedError', 'SecurityError', 'PermissionDeniedError'];

/** Whether the microphone failed because the app may not use it. */
export const isPermissionError = (error: unknown): boolean =>
  error instanceof Error && REFUSALS.includes(error.name);
