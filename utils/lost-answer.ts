import { ApiError } from '@/services/api-client.service';

/** Whether a call may have been carried out although it failed: the service never answered, or broke down over it. */
export function isLostAnswer(error: unknown): boolean {
  if (!(error instanceof ApiError)) return true;
  const { status } = error;
  return !status || status === 408 || status >= 500;
}
