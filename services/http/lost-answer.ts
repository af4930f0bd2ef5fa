import { ApiError } from '@/services/http/api-client.service';

/**
 * Whether a call may have been carried out although it failed: after no answer, a time-out, a fault of the service, or
 * an account that changed meanwhile. Anything else turned this call down, but maybe not its first copy: see `send-once`.
 */
export function isLostAnswer(error: unknown): boolean {
  if (!(error instanceof ApiError)) return true;
  const { status, body } = error;
  const isRefusal = status >= 400 && status < 500 && status !== 408;
  return !isRefusal || body?.error?.code === 'account_changed';
}

/**
 * Whether the service itself has ended this call, so that its books show by now what came of it. Of its faults that holds for
 * those with an answer of its own: the page of a gateway that waits no longer says nothing of a call that goes on.
 */
export const hasEnded = (error: unknown): boolean =>
  !isLostAnswer(error) ||
  (error instanceof ApiError &&
    error.body !== null &&
    (error.status === 500 || error.status === 503));

/** Some web page came in place of this answer: there is a connection, and other calls may get through. */
export const cameAsWebPage = (error: unknown): boolean =>
  error instanceof Error && error.cause instanceof ApiError;

/** Not for now, but for these words: the same request would be refused again. */
export function isRefusedForGood(error: unknown): error is ApiError {
  const isForNow = error instanceof ApiError && (error.status === 401 || error.status === 429);
  return !isForNow && !isLostAnswer(error);
}

/** The service was slower than the app waits, and may be at it still. */
export const ranOutOfTime = (error: unknown): boolean =>
  error instanceof ApiError
    ? error.status === 408 || error.status === 504
    : error instanceof Error && error.name === 'AbortError';
