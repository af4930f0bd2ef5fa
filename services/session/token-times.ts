import { fieldsOf } from '@/utils/records';
import { LONGEST_TIMER_MS } from '@/utils/time-limit';

/** Refresh this long before the access token expires. */
const SOCKET_TOKEN_REFRESH_LEAD_MS = 90_000;
/** Never refresh sooner than this after the last refresh. */
const MIN_TOKEN_REFRESH_GAP_MS = 60_000;

/** Seconds since the epoch. `iat` is null when the token doesn't say when it was issued. */
type TokenTimes = { exp: number; iat: number | null };

function finite(value: unknown): number | null {
  return typeof value === 'number' && Number.isFinite(value) ? value : null;
}

/** Reads when an access token was issued and when it expires, or null when it doesn't say. */
export function decodeJwtTimes(token: string): TokenTimes | null {
  try {
    const payload = (token.split('.')[1] ?? '').replace(/-/g, '+').replace(/_/g, '/');
    const claims = fieldsOf(
      JSON.parse(atob(payload.padEnd(Math.ceil(payload.length / 4) * 4, '='))),
    );
    const [exp, iat] = [finite(claims.exp), finite(claims.iat)];
    if (exp === null) return null;
    return { exp, iat: iat !== null && iat < exp ? iat : null };
  } catch {
    return null;
  }
}

/**
 * How long to wait before the token is to be renewed. The token's own lifetime is a limit of its own, since the phone's
 * clock may be wrong.
 */
export function tokenRefreshDelay(
  { exp, iat }: TokenTimes,
  clock: { now: number; clockOffsetMs: number; lastRefreshAt: number },
): number {
  let delay = exp * 1000 - (clock.now - clock.clockOffsetMs) - SOCKET_TOKEN_REFRESH_LEAD_MS;
  if (iat !== null) delay = Math.min(delay, (exp - iat) * 1000 - SOCKET_TOKEN_REFRESH_LEAD_MS);
  if (clock.lastRefreshAt > 0) {
    // A clock that was set back meanwhile must not stretch the gap.
    const sinceRefresh = Math.max(0, clock.now - clock.lastRefreshAt);
    delay = Math.max(delay, MIN_TOKEN_REFRESH_GAP_MS - sinceRefresh);
  }
  return Math.min(LONGEST_TIMER_MS, Math.max(0, delay));
}
