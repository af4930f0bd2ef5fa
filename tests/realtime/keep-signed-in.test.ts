import { connectSocket, disconnectSocket } from '@/services/realtime/socket.service';
import { storeTokens } from '@/services/storage/secure-storage';
import { accessToken } from '@/tests/support/access-token';
import { fakeService } from '@/tests/support/fake-service';
import { realtime } from '@/tests/support/fake-socket';

const service = fakeService();
const REFRESH = '/api/v1/auth/refresh-token';
const MINUTE_MS = 60_000;

/** What the service gives out now: good for 15 minutes by its own clock. */
function freshToken(clockErrorMs = 0): string {
  const iat = Math.floor((Date.now() - clockErrorMs) / 1000);
  return accessToken({ iat, exp: iat + 900 });
}

const refreshes = () => service.calls.filter((call) => call.path === REFRESH).length;

beforeEach(() => {
  jest.useFakeTimers({ now: Date.parse('2026-03-10T08:00:00Z') });
  storeTokens(freshToken(), 'refresh-1');
  connectSocket();
});

afterEach(async () => {
  disconnectSocket();
  await jest.runOnlyPendingTimersAsync();
});

it('renews the token 90 seconds before it expires, again and again', async () => {
  service.on('POST', REFRESH, () => ({ data: { accessToken: freshToken() } }));
  realtime.accept();
  await jest.advanceTimersByTimeAsync(13.5 * MINUTE_MS - 1);
  expect(refreshes()).toBe(0);
  await jest.advanceTimersByTimeAsync(1);
  expect(refreshes()).toBe(1);

  realtime.sent[0]?.acknowledge?.({ ok: true });
  await jest.advanceTimersByTimeAsync(13.5 * MINUTE_MS);
  expect(refreshes()).toBe(2);

  // Not taken over: the next connection or the service itself moves things on.
  realtime.sent[1]?.acknowledge?.({ ok: false });
  await jest.advanceTimersByTimeAsync(60 * MINUTE_MS);
  expect(refreshes()).toBe(2);
});

it('tries a failed renewal again after 5, 10, 20 seconds and so on, at most every 5 minutes', async () => {
  service.on('POST', REFRESH, 'no-connection');
  realtime.accept();
  await jest.advanceTimersByTimeAsync(13.5 * MINUTE_MS);
  for (const [index, seconds] of [5, 10, 20, 40, 80, 160, 300, 300].entries()) {
    await jest.advanceTimersByTimeAsync(seconds * 1000 - 1);
    expect(refreshes()).toBe(index + 1);
    await jest.advanceTimersByTimeAsync(1);
    expect(refreshes()).toBe(index + 2);
  }
});

it('gives up after three renewed tokens were refused in a row, until the app asks again', async () => {
  service.on('POST', REFRESH, () => ({ data: { accessToken: freshToken() } }));
  for (let refusal = 1; refusal <= 5; refusal += 1) {
    realtime.refuse('Invalid token');
    await jest.advanceTimersByTimeAsync(10);
  }
  expect([refreshes(), realtime.attempts]).toEqual([3, 4]);

  connectSocket();
  realtime.refuse('Invalid token');
  await jest.advanceTimersByTimeAsync(10);
  expect([refreshes(), realtime.attempts]).toEqual([4, 6]);
});

it('leaves a refusal for another reason alone', async () => {
  realtime.refuse('Too many connections');
  await jest.advanceTimersByTimeAsync(MINUTE_MS);
  expect([refreshes(), realtime.attempts]).toEqual([0, 1]);
});

it('starts no second connection while one is being made', () => {
  connectSocket();
  realtime.accept();
  realtime.drop();
  connectSocket();
  expect(realtime.attempts).toBe(1);
});
