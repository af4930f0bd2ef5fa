import { waitFor } from '@testing-library/react-native';

import { unregisterStoredPushToken } from '@/services/notifications/push-token.service';
import {
  endLeftPushes,
  registerDevicePush,
  getPushRegistrationStatus,
  onPushRegistrationStatus,
} from '@/services/notifications/push.service';
import { useAuthStore } from '@/services/session/auth.store';
import {
  getPublicItem,
  removePublicItem,
  setPublicItem,
} from '@/services/storage/public-storage.service';
import { breadcrumbs, sentWarnings } from '@/tests/fakes/crash-reports';
import * as pushFake from '@/tests/fakes/push';
import { fakeService } from '@/tests/support/fake-service';

const { channels, pushPhone } = pushFake;
const service = fakeService();
const REGISTER = '/api/v1/notifications/push-token';
const UNREGISTER = `${REGISTER}/unregister`;

it('makes the channels, asks for permission and tells the service where to send pushes', async () => {
  pushPhone.permission = 'undetermined';
  service.on('POST', REGISTER, {});
  await expect(registerDevicePush()).resolves.toBe(true);
  expect(channels.map(({ id }) => id)).toEqual(['default', 'job_alerts', 'chat_alerts', 'calls']);
  expect(service.calls.map(({ body }) => body)).toEqual([
    { token: 'device-token', platform: 'android' },
  ]);
  expect([getPushRegistrationStatus(), getPublicItem('pushToken')]).toEqual([
    'registered',
    'device-token',
  ]);
});

it('respects a refused permission, and takes one that is given later', async () => {
  Object.assign(pushPhone, { permission: 'denied', answer: 'denied' });
  service.on('POST', REGISTER, {});
  await expect(registerDevicePush()).resolves.toBe(false);
  expect([getPushRegistrationStatus(), service.calls.length]).toEqual(['denied', 0]);

  pushPhone.permission = 'granted';
  await expect(registerDevicePush()).resolves.toBe(true);
});

it('reports failures once in a run of the app, and says so to those who show the state each time', async () => {
  const states: string[] = [];
  const stop = onPushRegistrationStatus((status) => states.push(status));
  service.on('POST', REGISTER, 'no-connection');
  await registerDevicePush();
  service.on('POST', REGISTER, { status: 400, error: { code: 'bad_token' } });
  await registerDevicePush();
  pushPhone.tokenFailure = new TypeError('SERVICE_NOT_AVAILABLE');
  await registerDevicePush();
  pushPhone.available = false;
  await registerDevicePush();
  stop();
  expect(states).toEqual(['error', 'error', 'error', 'unavailable']);
  expect(sentWarnings).toEqual([
    {
      message: 'push registration error',
      tag: 'push',
      extra: { reason: 'server refused the push token' },
    },
  ]);
  expect(breadcrumbs).toEqual([]);
});

it('forgets the token at sign-out, whatever the service says', async () => {
  await unregisterStoredPushToken();
  expect(service.calls).toEqual([]);

  setPublicItem('pushToken', 'device-token');
  service.on('POST', UNREGISTER, { status: 500 });
  await unregisterStoredPushToken();
  expect(service.calls.map(({ path, body }) => [path, body])).toEqual([
    [UNREGISTER, { token: 'device-token' }],
  ]);
  expect(getPublicItem('pushToken')).toBeUndefined();
});

it('registers whoever comes next with a token that is not being given up', async () => {
  let isGone = () => {};
  const slowly = new Promise<void>((resolve) => (isGone = resolve));
  const giveUp = jest.spyOn(pushFake, 'deletePushToken').mockReturnValue(slowly);
  setPublicItem('leftPushToken', 'device-token');
  const ended = endLeftPushes();
  // The service confirms the sign-out late.
  removePublicItem('leftPushToken');
  service.on('POST', REGISTER, {});
  const registered = registerDevicePush();
  await new Promise((resolve) => setTimeout(resolve, 20));
  pushPhone.token = 'next-token';
  isGone();
  await Promise.all([ended, registered]);
  giveUp.mockRestore();
  expect(service.calls.map(({ body }) => body)).toEqual([
    { token: 'next-token', platform: 'android' },
  ]);
});

describe('signing out while the phone is still being registered', () => {
  beforeEach(() => {
    service.on('POST', '/api/v1/auth/logout', {});
    const session = { accessToken: 'a', refreshToken: 'r', user: { id: 'ana', role: 'customer' } };
    useAuthStore.getState().acceptSignedInSession(session);
  });

  it('sends no token for a person who has left', async () => {
    let giveToken = (_token: string) => {};
    const slowly = new Promise<string>((resolve) => (giveToken = resolve));
    const askPhone = jest.spyOn(pushFake, 'getPushToken').mockReturnValue(slowly);
    const registered = registerDevicePush();
    await useAuthStore.getState().logout();
    giveToken('device-token');
    await expect(registered).resolves.toBe(false);
    askPhone.mockRestore();
    expect(service.callsTo('POST', REGISTER)).toEqual([]);
    expect(useAuthStore.getState().sessionExpired).toBe(false);
  });

  it('takes back a token that the service may have taken without a word', async () => {
    service.on('POST', UNREGISTER, {});
    service.on('POST', REGISTER, 'no-connection');
    await expect(registerDevicePush()).resolves.toBe(false);
    await useAuthStore.getState().logout();
    expect(service.callsTo('POST', UNREGISTER).map(({ body }) => body)).toEqual([
      { token: 'device-token' },
    ]);
  });

  it('takes back a token that is on its way to the service', async () => {
    let answer = () => {};
    service.on('POST', UNREGISTER, {});
    service.on('POST', REGISTER, () => new Promise((resolve) => (answer = () => resolve({}))));
    const registered = registerDevicePush();
    await waitFor(() => expect(service.calls).toHaveLength(1));
    const signedOut = useAuthStore.getState().logout();
    answer();
    await Promise.all([registered, signedOut]);
    expect(service.callsTo('POST', UNREGISTER).map(({ body }) => body)).toEqual([
      { token: 'device-token' },
    ]);
  });
});
