import { buildAbsoluteUrl, isServiceUrl, rawFetch } from '@/services/http/api-client/exchange';
import {
  REFRESH_PATH,
  endSession,
  isRoleChange,
  refreshOnce,
  renewOldToken,
} from '@/services/http/api-client/session';
import {
  ApiError,
  type ApiRequestOptions,
  type ApiResponse,
  type ExchangeOptions,
} from '@/services/http/api-client/types';
import { isSameSession, tokenChangesSettled } from '@/services/session/session-tokens';
import {
  getAccessToken,
  getRefreshToken,
  getTabAccountId,
} from '@/services/storage/secure-storage';

export { UPLOAD_TIMEOUT_MS } from '@/services/http/api-client/exchange';
export {
  refreshAuthSession,
  setAuthSessionExpiredHandler,
} from '@/services/http/api-client/session';
export { storage } from '@/services/http/api-client/storage';
export { ApiError } from '@/services/http/api-client/types';
export type { ApiEnvelope, ApiRequestOptions, ApiResponse } from '@/services/http/api-client/types';

type RequestOptions = ApiRequestOptions & { method: string };

/**
 * The one way to the service's REST API. Each call resolves to the parsed answer, so a payload is read as
 * `response.data?.data`, or fails with an `ApiError`, an abort error or the platform's network failure.
 */
export const apiClient = {
  get: (path: string, options?: ApiRequestOptions) => request(path, { ...options, method: 'GET' }),
  delete: (path: string, options?: ApiRequestOptions) =>
    request(path, { ...options, method: 'DELETE' }),
  post: (path: string, body?: unknown, options?: ApiRequestOptions) =>
    request(path, { ...options, method: 'POST', body }),
  put: (path: string, body?: unknown, options?: ApiRequestOptions) =>
    request(path, { ...options, method: 'PUT', body }),
  patch: (path: string, body?: unknown, options?: ApiRequestOptions) =>
    request(path, { ...options, method: 'PATCH', body }),
};

async function request(
  path: string,
  options: RequestOptions,
  isReplay = false,
  accountId = getTabAccountId(),
): Promise<ApiResponse> {
  const mode = options.auth ?? 'session';
  if (mode !== 'session' && mode !== 'session-no-replay' && mode !== 'anonymous') {
    throw new Error('Invalid request authentication mode.');
  }
  if (options.renewsOldToken) await renewOldToken();
  const startedWith = getRefreshToken();
  const sentToken = getAccessToken();

  // A call that outlives its account must not mix the data of two people.
  const guard = () => {
    if (getTabAccountId() !== accountId) throw accountChanged();
    if (mode !== 'session' && !isSameSession(startedWith)) throw accountChanged();
  };

  guard();
  try {
    const response = await rawFetch(path, mode === 'session' ? options : isolate(options, mode));
    guard();
    return response;
  } catch (error) {
    guard();
    const canRepair =
      mode === 'session' &&
      !isReplay &&
      error instanceof ApiError &&
      error.status === 401 &&
      !path.endsWith(REFRESH_PATH) &&
      isServiceUrl(buildAbsoluteUrl(path));
    if (!canRepair) throw error;
    // Refused late: another call has had the token renewed by now.
    if (getAccessToken() !== sentToken) return request(path, options, false, accountId);

    const refusedWith = getRefreshToken();
    const refresh = await refreshOnce(isRoleChange(error));
    if (refresh.kind === 'refused') await tokenChangesSettled();
    guard();
    const goesOn = getAccessToken() !== sentToken && isSameSession(refusedWith);
    if (refresh.kind === 'renewed' || goesOn) return request(path, options, true, accountId);
    if (getRefreshToken() !== refusedWith) throw accountChanged();
    if (refresh.kind === 'unreachable') throw refresh.error;
    endSession();
    throw error;
  }
}

/** A call that must stand for itself takes nothing along that could identify somebody. */
function isolate(
  options: RequestOptions,
  mode: 'session-no-replay' | 'anonymous',
): ExchangeOptions {
  const headers = Object.fromEntries(
    Object.entries(options.headers ?? {}).filter(
      ([name]) => !['authorization', 'cookie', 'cookie2'].includes(name.toLowerCase()),
    ),
  );
  const token = mode === 'anonymous' ? '' : (getAccessToken() ?? '');
  return { ...options, headers, isolated: true, _bearerOverride: token };
}

export function accountChanged(): ApiError {
  return new ApiError(
    409,
    {
      success: false,
      error: {
        code: 'account_changed',
        statusCode: 409,
        message: 'Your sign-in session changed. Reload this screen before trying again.',
      },
    },
    'Your sign-in session changed.',
  );
}
