import { normalizeApiBaseUrl, platformConfig } from '@/services/config/platform-config';
import type * as ConfigService from '@/services/config/platform-config.service';
import { setInstalledVersion } from '@/tests/fakes/app-info';
import { fakeService, type ServiceAnswer } from '@/tests/support/fake-service';

const service = fakeService();

/** The settings of an app that has just started. */
function startApp(): typeof ConfigService {
  const started: (typeof ConfigService)[] = [];
  const http = jest.requireActual<object>('@/platform/http');
  jest.isolateModules(() => {
    jest.doMock('@/platform/http', () => http);
    started.push(jest.requireActual('@/services/config/platform-config.service'));
  });
  return started[0]!;
}

const answerWith = (answer: ServiceAnswer) => service.on('GET', '/api/v1/config', answer);

test.each([
  ['https://dalvenora.ph', 'https://dalvenora.ph'],
  [' https://dalvenora.ph/API/V1// ', 'https://dalvenora.ph'],
  ['https://dalvenora.ph/api/api/', 'https://dalvenora.ph'],
  ['HTTPS://dalvenora.ph/app/api', 'HTTPS://dalvenora.ph/app'],
  ['https://dalvenora.ph/v1', 'https://dalvenora.ph/v1'],
  ['https://dalvenora.ph/api?x=1', 'https://dalvenora.ph/api?x=1'],
  ['https://api', 'https://api'],
  ['/api/v1', ''],
])('the base address %j becomes %j', (given, expected) => {
  expect(normalizeApiBaseUrl(given)).toBe(expected);
});

test('an app that is built without the address of its service does not load', () => {
  const before = process.env.EXPO_PUBLIC_API_URL;
  process.env.EXPO_PUBLIC_API_URL = '/api/v1';
  try {
    jest.isolateModules(() => {
      expect(() => jest.requireActual('@/services/config/platform-config')).toThrow(
        /EXPO_PUBLIC_API_URL.*required/,
      );
    });
  } finally {
    process.env.EXPO_PUBLIC_API_URL = before;
  }
});

test('the answer at the start replaces what the service names, in the copy only', async () => {
  const app = startApp();
  expect(app.getConfig().providerSelfSignupEnabled).toBeUndefined();
  answerWith({
    data: { otpLength: 4, serviceFeeMin: 500, quoteExpiryHours: null, maxServiceRadiusKm: '60' },
  });

  const config = await app.fetchPlatformConfig();

  expect(config).toBe(app.getConfig());
  expect(config).toMatchObject({
    otpLength: 4,
    minimumServiceFee: 500,
    quoteExpiryHours: 48,
    // Of another type than the built-in one: its readers convert it or fall back.
    maxServiceRadius: '60',
    currency: 'PHP',
    appVersion: '0.1.0',
    providerSelfSignupEnabled: true,
  });
  expect([platformConfig.otpLength, platformConfig.minimumServiceFee]).toEqual([6, 0]);
  expect(app.getBootClientConfigSnapshot()).toMatchObject({
    data: { otpLength: 4 },
    updatedAt: expect.any(Number),
  });
  expect(service.calls[0]?.headers).toEqual({});
  setInstalledVersion('0.2.0', 2);
  expect([platformConfig.appVersion, config.appVersion]).toEqual(['0.2.0', '0.1.0']);
  setInstalledVersion('0.1.0', 1);
});

test.each([
  [50, 50],
  [51, 10],
  [0, 10],
  [2.5, 10],
  ['12', 10],
])('a service limit of %j gives %j', async (providerMaxServices, expected) => {
  const app = startApp();
  answerWith({ data: { providerMaxServices, providerSelfSignupEnabled: 'false' } });
  await expect(app.fetchPlatformConfig()).resolves.toMatchObject({
    providerMaxServices: expected,
    providerSelfSignupEnabled: true,
  });
});

test('an answer that reports a failure is used, but not handed on', async () => {
  const app = startApp();
  answerWith({ raw: { success: false, data: { otpLength: 4, providerSelfSignupEnabled: false } } });
  await expect(app.fetchPlatformConfig()).resolves.toMatchObject({
    otpLength: 4,
    providerSelfSignupEnabled: false,
  });
  expect(app.getBootClientConfigSnapshot()).toBeNull();
});

test.each<[string, ServiceAnswer]>([
  ['there is no connection', 'no-connection'],
  ['the service fails', { status: 500, data: { otpLength: 4 } }],
  ['the answer is no JSON', { raw: '<html>' }],
  ['nothing comes within 5 seconds', 'no-answer'],
])('the built-in settings hold when %s', async (_name, answer) => {
  jest.useFakeTimers();
  try {
    const app = startApp();
    answerWith(answer);
    const read = app.fetchPlatformConfig();
    await jest.advanceTimersByTimeAsync(5000);
    expect((await read).otpLength).toBe(6);
    expect(app.getBootClientConfigSnapshot()).toBeNull();
  } finally {
    jest.useRealTimers();
  }
});
