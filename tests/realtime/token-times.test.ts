import { decodeJwtTimes, tokenRefreshDelay } from '@/services/session/token-times';
import { accessToken } from '@/tests/support/access-token';

const NOW = Date.parse('2026-03-10T08:00:00Z');
const SECOND = NOW / 1000;
const HOUR_MS = 3_600_000;
const clock = { now: NOW, clockOffsetMs: 0, lastRefreshAt: 0 };

describe('reading a token', () => {
  it.each([
    ['both times', accessToken({ sub: 'Ñandú?>', exp: 900, iat: 100 }), { exp: 900, iat: 100 }],
    ['no time of issue', accessToken({ exp: 900 }), { exp: 900, iat: null }],
    ['issued after it expired', accessToken({ exp: 900, iat: 900 }), { exp: 900, iat: null }],
    ['no expiry', accessToken({ iat: 100 }), null],
    ['an expiry in words', accessToken({ exp: '900' }), null],
    ['no JSON', 'a.b.c', null],
    ['nothing', '', null],
  ])('%s', (_name, token, times) => {
    expect(decodeJwtTimes(token)).toEqual(times);
  });
});

describe('when to renew a token', () => {
  const fresh = { exp: SECOND + 900, iat: SECOND };

  it.each([
    ['13.5 of its 15 minutes after it was issued', fresh, clock, 810_000],
    [
      'no later on a phone whose clock is an hour slow',
      fresh,
      { ...clock, now: NOW - HOUR_MS },
      810_000,
    ],
    [
      'no sooner on a fast clock once its error is known',
      fresh,
      { now: NOW + HOUR_MS, clockOffsetMs: HOUR_MS, lastRefreshAt: NOW + HOUR_MS },
      810_000,
    ],
    ['at once in its last 90 seconds', { exp: SECOND + 60, iat: SECOND - 840 }, clock, 0],
    [
      'but a minute after the last renewal at the earliest',
      { exp: SECOND + 60, iat: SECOND - 840 },
      { ...clock, lastRefreshAt: NOW - 20_000 },
      40_000,
    ],
    [
      'nor later when the clock was set back since then',
      { exp: SECOND + 60, iat: SECOND - 840 },
      { ...clock, lastRefreshAt: NOW + HOUR_MS },
      60_000,
    ],
    [
      'by its expiry alone when it has no time of issue',
      { exp: SECOND + 900, iat: null },
      clock,
      810_000,
    ],
    [
      'within what a timer can count',
      { exp: SECOND + 90 * 86_400, iat: SECOND },
      clock,
      2_147_483_647,
    ],
  ])('%s', (_name, times, phone, delay) => {
    expect(tokenRefreshDelay(times, phone)).toBe(delay);
  });
});
