import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';

import { PhoneAlertLine } from '@/areas/provider-home/PhoneAlertLine';
import { registerDevicePush } from '@/services/notifications/push.service';
import { useToastStore } from '@/stores/toast.store';
import { openPermissionSettings } from '@/tests/fakes/links';
import * as pushFake from '@/tests/fakes/push';
import { setAppState } from '@/tests/support/app-state';
import { fakeService } from '@/tests/support/fake-service';
import { renderApp } from '@/tests/support/render';

const service = fakeService();
const { pushPhone } = pushFake;

beforeEach(() => service.on('POST', '/api/v1/notifications/push-token', {}));
afterEach(() => act(() => useToastStore.getState().hide()));

async function openWith(phone: Partial<typeof pushPhone>) {
  Object.assign(pushPhone, phone);
  await registerDevicePush();
  renderApp(<PhoneAlertLine />);
}

const turnOn = () => fireEvent.press(screen.getByRole('button', { name: 'Turn on phone alerts' }));
const toast = () => useToastStore.getState().message;

test('blocked alerts are turned on in the settings, and the app never asks on its own', async () => {
  await openWith({ permission: 'denied', answer: 'denied' });
  expect(
    screen.getByText('Phone alerts are blocked. New requests show only while the app is open.'),
  ).toBeTruthy();
  turnOn();
  expect(openPermissionSettings).toHaveBeenCalledTimes(1);

  // The phone's own question sends the app away and back: asked again on return, it would never end.
  pushPhone.answer = 'granted';
  await setAppState('background');
  await setAppState('active');
  expect(pushPhone.permission).toBe('denied');
  expect(service.callsTo('POST', '/api/v1/notifications/push-token')).toHaveLength(0);

  pushPhone.permission = 'granted';
  await setAppState('background');
  await setAppState('active');
  await waitFor(() => expect(screen.queryByText(/^Phone alerts are/)).toBeNull());
});

test('alerts that failed are tried again by a press', async () => {
  service.on('POST', '/api/v1/notifications/push-token', 'no-connection');
  await openWith({});
  expect(
    screen.getByText('Phone alerts are off. New requests show only while the app is open.'),
  ).toBeTruthy();
  turnOn();
  await waitFor(() =>
    expect(toast()).toBe(
      "Phone alerts are still off. Check your connection and the phone's settings.",
    ),
  );
  service.on('POST', '/api/v1/notifications/push-token', {});
  turnOn();
  await waitFor(() => expect(toast()).toBe('Phone alerts are on.'));
  expect(screen.queryByText(/^Phone alerts are off/)).toBeNull();
});
