import {
  ApiError,
  apiClient,
  refreshAuthSession,
  setAuthSessionExpiredHandler,
  storage,
} from '@/services/http/api-client.service';
import { getErrorMessage } from '@/services/http/error-message';
import {
  continueSession,
  startSession,
  whileTokensChange,
} from '@/services/session/session-tokens';
import {
  clearStoredUser,
  clearTokens,
  getAccessToken,
  getRefreshToken,
  getStoredUser,
  setSecureItem,
  storeTokens,
  storeUser,
} from '@/services/storage/secure-storage';
import { accessToken } from '@/tests/support/access-token';
import { fakeService, type ServiceAnswer } from '@/tests/support/fake-service';
import { until } from '@/tests/support/until';

const REFRESH = '/api/v1/auth/refresh-token';
const ROLE_REFRESH = '/api/v1/auth/role-refresh';

const service = fakeService();
const onExpired = jest.fn();
const onRoleChanged = jest.fn();

beforeEach(() => {
  jest.clearAllMocks();
  setAuthSessionExpiredHandler(onExpired, onRoleChanged);
  service.storeSession({ id: 'user-1', role: 'customer' });
  // The service accepts the second access token only.
  service.on('GET', '/api/v1/:what', (call) =>
    call.headers.authorization === 'Bearer access-2'
      ? { data: 'fine' }
      : { status: 401, error: { message: 'Token expired.' } },
  );
  service.on('POST', REFRESH, { data: { accessToken: 'access-2', refreshToken: 'refresh-2' } });
});

// A renewal is shared until one turn of the event loop after it has settled.
afterEach(() => new Promise((resolve) => setTimeout(resolve, 0)));

const failureOf = (call: Promise<unknown>) =>
  call.then(() => null).catch((error: unknown) => error);

test('three calls refused together share one renewal and are repeated with its token, as they were', async () => {
  service.on('POST', '/api/v1/notes', ({ headers, body }) =>
    headers.authorization === 'Bearer access-2' ? { data: body } : { status: 401, error: {} },
  );
  const answers = await Promise.all([1, 2, 3].map((n) => apiClient.post('/api/v1/notes', { n })));

  expect(answers.map((answer) => answer.data?.data)).toEqual([{ n: 1 }, { n: 2 }, { n: 3 }]);
  const renewals = service.callsTo('POST', REFRESH);
  expect(renewals).toHaveLength(1);
  expect(renewals[0]?.body).toEqual({
    refreshToken: 'refresh-1',
    deviceFingerprint: expect.any(String),
  });
  expect(renewals[0]?.headers.authorization).toBeUndefined();
  expect(service.calls).toHaveLength(7);
  expect([getAccessToken(), getRefreshToken()]).toEqual(['access-2', 'refresh-2']);
});

test('a call that is refused only after the renewal takes the new token, and renews nothing', async () => {
  const refusals: (() => void)[] = [];
  service.on('GET', '/api/v1/:what', ({ headers }) =>
    headers.authorization === 'Bearer access-2'
      ? { data: 'fine' }
      : new Promise((resolve) => refusals.push(() => resolve({ status: 401, error: {} }))),
  );
  const reads = ['a', 'b', 'c'].map((what) => apiClient.get(`/api/v1/${what}`));
  await until(() => refusals.length === 3);
  for (const [index, refuse] of refusals.entries()) {
    refuse();
    await expect(reads[index]).resolves.toMatchObject({ data: { data: 'fine' } });
    await new Promise((resolve) => setTimeout(resolve, 5));
  }
  expect(service.callsTo('POST', REFRESH)).toHaveLength(1);
});

test('a renewal without a new refresh token keeps the old one', async () => {
  service.on('POST', REFRESH, { data: { accessToken: 'access-2' } });
  await apiClient.get('/api/v1/a');
  expect(getRefreshToken()).toBe('refresh-1');
});

test.each<[string, ServiceAnswer]>([
  ['refused', { status: 401, error: { message: 'Session revoked.' } }],
  ['refused without a word', { status: 401, raw: '' }],
  ['refused as malformed', { status: 400, error: {} }],
  ['answered without a token', { data: {} }],
  ['answered with an empty refresh token', { data: { accessToken: 'access-2', refreshToken: '' } }],
  [
    'answered with no refresh token at all',
    { data: { accessToken: 'access-2', refreshToken: null } },
  ],
])('a renewal that is %s ends the session', async (_name, answer) => {
  service.on('POST', REFRESH, answer);
  storage.set('refreshToken', 'left in the open by an earlier version');

  const error = await failureOf(apiClient.get('/api/v1/a'));

  expect(error).toMatchObject({ status: 401, message: 'Token expired.' });
  expect(storage.getString('refreshToken')).toBeUndefined();
  expect([getAccessToken(), getRefreshToken(), getStoredUser()]).toEqual([
    undefined,
    undefined,
    undefined,
  ]);
  expect(onExpired).toHaveBeenCalledTimes(1);
});

test.each<[string, ServiceAnswer, string]>([
  ['without a connection', 'no-connection', 'No connection. Try again.'],
  ['at a busy service', { status: 429, error: { message: 'Slow down.' } }, 'Slow down.'],
  ['at a slow service', { status: 408, raw: '' }, 'Fallback'],
  ['at a broken service', { status: 503, raw: 'oops' }, 'Fallback'],
  ...[200, 403, 404, 407].map((status): [string, ServiceAnswer, string] => [
    `that a public network answers with a page and ${status}`,
    { status, raw: '<html>Welcome</html>' },
    'No connection. Try again.',
  ]),
])('a renewal %s leaves the person signed in', async (_name, answer, message) => {
  setSecureItem('dalvenora.signed-request.v1.x', 'draft');
  service.on('POST', REFRESH, answer);

  const error = await failureOf(apiClient.get('/api/v1/a'));

  expect(getErrorMessage(error, 'Fallback')).toBe(message);
  expect([getAccessToken(), getRefreshToken()]).toEqual(['access-1', 'refresh-1']);
  expect(getStoredUser()).toBeDefined();
  expect(onExpired).not.toHaveBeenCalled();
});

test('a renewal that gets no answer in time leaves the person signed in', async () => {
  jest.useFakeTimers();
  try {
    service.on('POST', REFRESH, 'no-answer');
    const call = failureOf(apiClient.get('/api/v1/a'));
    await jest.advanceTimersByTimeAsync(15001);

    expect(getErrorMessage(await call, 'Fallback')).toBe('No connection. Try again.');
    expect(getRefreshToken()).toBe('refresh-1');
    expect(onExpired).not.toHaveBeenCalled();
  } finally {
    jest.useRealTimers();
  }
});

test('a repeated call that is refused again fails without ending the session', async () => {
  service.on('POST', REFRESH, { data: { accessToken: 'access-9' } });
  // Gives in at some time, so that an app that asks without end fails here and doesn't hang.
  service.on('GET', '/api/v1/a', () =>
    service.calls.length > 20 ? {} : { status: 401, error: { message: 'Token expired.' } },
  );

  await expect(apiClient.get('/api/v1/a')).rejects.toMatchObject({ status: 401 });

  expect(service.callsTo('POST', REFRESH)).toHaveLength(1);
  expect(getAccessToken()).toBe('access-9');
  expect(onExpired).not.toHaveBeenCalled();
});

test('a refusal without a stored session tells the app at once', async () => {
  clearTokens();
  await expect(apiClient.get('/api/v1/a')).rejects.toMatchObject({ status: 401 });
  expect(service.calls).toHaveLength(1);
  expect(onExpired).toHaveBeenCalledTimes(1);
});

test('the stricter modes pass a refusal on', async () => {
  for (const auth of ['session-no-replay', 'anonymous'] as const) {
    await expect(apiClient.get('/api/v1/a', { auth })).rejects.toMatchObject({ status: 401 });
  }
  expect(service.callsTo('POST', REFRESH)).toHaveLength(0);
  expect(getAccessToken()).toBe('access-1');
});

describe('a role that changed on the service', () => {
  const changed = {
    data: {
      accessToken: 'access-2',
      roleChanged: true,
      role: 'provider',
      previousRole: 'customer',
    },
  };

  test('is asked for when a call says so', async () => {
    service.on('GET', '/api/v1/:what', (call) =>
      call.headers.authorization === 'Bearer access-2'
        ? {}
        : { status: 401, error: { code: 'role_changed' } },
    );
    service.on('POST', ROLE_REFRESH, changed);
    await apiClient.get('/api/v1/a');
    expect(service.callsTo('POST', REFRESH)).toHaveLength(0);
    expect(onRoleChanged).toHaveBeenCalledWith('provider', 'customer');
  });

  test('is asked for when the renewal says so, and a listener that fails changes nothing', async () => {
    onRoleChanged.mockImplementationOnce(() => {
      throw new Error('listener');
    });
    service.on('POST', REFRESH, { status: 401, error: { code: 'role_changed' } });
    service.on('POST', ROLE_REFRESH, changed);
    await expect(apiClient.get('/api/v1/a')).resolves.toMatchObject({ data: { data: 'fine' } });
    expect(onRoleChanged).toHaveBeenCalledWith('provider', 'customer');
    expect(onExpired).not.toHaveBeenCalled();
  });
});

describe('a session that changes while a call runs', () => {
  const signOut = () => {
    clearTokens();
    clearStoredUser();
  };
  const message = 'Your sign-in session changed. Reload this screen before trying again.';

  test.each<[string, ServiceAnswer]>([
    ['succeeded', { data: 1 }],
    ['was refused', { status: 401, error: {} }],
    ['lost its connection', 'no-connection'],
  ])('ends the call as such, also when it %s', async (_name, answer) => {
    service.on('GET', '/api/v1/slow', () => {
      signOut();
      return answer;
    });

    const error = await failureOf(apiClient.get('/api/v1/slow'));

    expect(error).toBeInstanceOf(ApiError);
    expect(error).toMatchObject({
      status: 409,
      message,
      body: { error: { code: 'account_changed' } },
    });
    expect(onExpired).not.toHaveBeenCalled();
  });

  test.each([
    ['another person', 'user-2'],
    ['the same person', 'user-1'],
  ])(
    'is neither written over nor ended by a renewal from before %s signed in',
    async (_who, id) => {
      service.on('POST', REFRESH, () => {
        storeTokens('other-access', 'other-refresh');
        storeUser(JSON.stringify({ id }));
        return { data: { accessToken: 'access-2', refreshToken: 'refresh-2' } };
      });

      await expect(apiClient.get('/api/v1/a')).rejects.toMatchObject({ status: 409 });
      expect([getAccessToken(), getRefreshToken()]).toEqual(['other-access', 'other-refresh']);
      expect(onExpired).not.toHaveBeenCalled();
    },
  );

  test('has renewals of its own, also while one of the session before is on its way', async () => {
    let answerFirst = () => {};
    service.on('POST', REFRESH, ({ body }) =>
      (body as { refreshToken: string }).refreshToken === 'refresh-1'
        ? new Promise((resolve) => (answerFirst = () => resolve({ status: 401, error: {} })))
        : { data: { accessToken: 'access-2' } },
    );
    const earlier = failureOf(apiClient.get('/api/v1/a'));
    await until(() => service.callsTo('POST', REFRESH).length === 1);
    storeTokens('expired', 'refresh-of-2');
    storeUser('{"id":"user-2"}');
    const later = apiClient.get('/api/v1/a');
    await until(() => service.callsTo('GET', '/api/v1/a').length > 1);
    answerFirst();

    await expect(later).resolves.toMatchObject({ data: { data: 'fine' } });
    expect(await earlier).toMatchObject({ status: 409 });
    expect([getAccessToken(), getRefreshToken()]).toEqual(['access-2', 'refresh-of-2']);
  });

  test.each<[string, number, () => unknown]>([
    ['a renewal by this app', 200, refreshAuthSession],
    ['a new sign-in of the same person', 409, () => startSession('access-9', 'refresh-9')],
    ['a sign-out', 409, clearTokens],
  ])('%s, for a call that is sent once: %i', async (_what, status, event) => {
    service.on('GET', '/api/v1/slow', async () => {
      await event();
      return { data: 1 };
    });
    const call = apiClient.get('/api/v1/slow', { auth: 'session-no-replay' });
    expect(await call.catch((error: unknown) => error)).toMatchObject({ status });
  });

  test('does not end while a call is under way that brings it new tokens', async () => {
    // The service has ended the old ones already; its answer with the new ones takes its time.
    service.on('POST', REFRESH, { status: 401, error: {} });
    let bringTokens = () => {};
    const change = whileTokensChange(async () => {
      await new Promise<void>((resolve) => (bringTokens = resolve));
      continueSession('access-2', 'refresh-2');
    });
    const read = apiClient.get('/api/v1/a');
    await until(() => service.callsTo('POST', REFRESH).length === 1);
    await new Promise((resolve) => setTimeout(resolve, 5));
    bringTokens();
    await change;

    await expect(read).resolves.toMatchObject({ data: { data: 'fine' } });
    expect(onExpired).not.toHaveBeenCalled();
  });
});

test('renewing by itself says whether it worked, and never ends the session', async () => {
  await expect(refreshAuthSession()).resolves.toBe(true);
  service.on('POST', REFRESH, { status: 401, error: {} });
  await new Promise((resolve) => setTimeout(resolve, 5));
  await expect(refreshAuthSession()).resolves.toBe(false);
  expect(getRefreshToken()).toBe('refresh-2');
  clearTokens();
  await expect(refreshAuthSession()).resolves.toBe(false);
  expect(getStoredUser()).toBeDefined();
  expect(onExpired).not.toHaveBeenCalled();
});

describe('a call that is sent once and renews an old token', () => {
  const once = { auth: 'session-no-replay', renewsOldToken: true } as const;
  const tokenUntil = (seconds: number) => accessToken({ exp: Date.now() / 1000 + seconds });

  test('takes the new one when the old one has run out', async () => {
    storeTokens(tokenUntil(-1), 'refresh-1');
    await expect(apiClient.get('/api/v1/thing', once)).resolves.toMatchObject({ ok: true });
    expect(service.callsTo('GET', '/api/v1/thing')).toHaveLength(1);
  });

  test('leaves one alone that is still good', async () => {
    storeTokens(tokenUntil(60), 'refresh-1');
    await expect(apiClient.get('/api/v1/thing', once)).rejects.toMatchObject({ status: 401 });
    expect(service.callsTo('POST', REFRESH)).toEqual([]);
  });

  test('is not sent in the name of somebody else who signed in meanwhile', async () => {
    storeTokens(tokenUntil(-1), 'refresh-1');
    service.on('POST', REFRESH, () => {
      service.storeSession({ id: 'user-2' });
      return { status: 401, error: {} };
    });
    await expect(apiClient.get('/api/v1/thing', once)).rejects.toMatchObject({ status: 409 });
    expect(service.callsTo('GET', '/api/v1/thing')).toEqual([]);
  });

  test('takes the new one also when this phone is an hour slow', async () => {
    const issued = Date.now() / 1000 + 3600;
    startSession(accessToken({ iat: issued, exp: issued + 900 }), 'refresh-1');
    jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 901_000);
    await expect(apiClient.get('/api/v1/thing', once)).resolves.toMatchObject({ ok: true });
    jest.restoreAllMocks();
  });
});
