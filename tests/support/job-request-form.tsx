import { act, fireEvent, screen } from '@testing-library/react-native';

import { JobRequestScreen } from '@/areas/requests/job-request/JobRequestScreen';
import { useBookingStore } from '@/services/requests/booking.store';
import { phoneFiles } from '@/tests/fakes/files';
import { phonePicker } from '@/tests/fakes/photo-picker';
import { fakeService } from '@/tests/support/fake-service';
import { renderApp } from '@/tests/support/render';
import { signInAs } from '@/tests/support/signed-in';

export const SEND = '/api/v1/bookings/job-request';

export const CATEGORY = { id: 'c1', name: 'Plumbing', slug: 'plumbing', showToCustomers: true };
const FAUCET = { id: 's1', name: 'Faucet repair', slug: 'faucet-repair', categoryId: 'c1' };
export const HOME = {
  id: 'a1',
  label: 'Home',
  fullAddress: '12 Gorordo Avenue',
  barangay: 'Kamputhaw',
  city: 'Cebu City',
  province: 'Cebu',
  latitude: 10.32,
  longitude: 123.9,
  isDefault: true,
};

/** All but the clock itself. */
const REAL_TIMERS = [
  ...(['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] as const),
  ...(['setImmediate', 'clearImmediate', 'nextTick', 'queueMicrotask', 'performance'] as const),
];

export const service = fakeService();

beforeEach(() => {
  // Nine in the morning in Manila.
  jest.useFakeTimers({ now: Date.parse('2026-01-05T09:00:00+08:00'), doNotFake: REAL_TIMERS });
  service.storeSession({ id: 'u1', role: 'customer' });
  signInAs({ role: 'customer', firstName: 'Liza' });
  act(() => useBookingStore.getState().reset());
  service.on('GET', '/api/v1/catalog', { data: [CATEGORY] });
  service.on('GET', '/api/v1/catalog/:slug', { data: { ...CATEGORY, subcategories: [FAUCET] } });
  service.on('GET', '/api/v1/catalog/subcategories/:id/intake-fields', { data: [] });
  service.on('GET', '/api/v1/catalog/subcategories/:id/bounds', { data: null });
  service.on('GET', '/api/v1/addresses', { data: [HOME] });
  service.on('GET', '/api/v1/notifications/unread-count', { data: { count: 0 } });
  service.on('POST', '/api/v1/coverage/services', { data: { closedCategoryIds: [] } });
  service.on('POST', '/api/v1/bookings/job-request/area-check', { data: { next: 'continue' } });
  service.on('POST', SEND, { data: { id: 'b9' } });
});

export const describeJob = (text: string) =>
  fireEvent.changeText(screen.getByLabelText('Describe the job'), text);
export const bodiesSent = () =>
  service.callsTo('POST', SEND).map(({ body }) => body as Record<string, unknown>);

export async function openForm(): Promise<ReturnType<typeof renderApp>> {
  const view = renderApp(<JobRequestScreen />);
  await screen.findByTestId('request-screen');
  return view;
}

/** A form that lacks nothing for being sent. */
export async function openFilledForm() {
  act(() => useBookingStore.getState().startRequestFor(CATEGORY));
  const view = await openForm();
  describeJob('The kitchen sink leaks.');
  fireEvent.press(screen.getByTestId('when-asap'));
  return view;
}

export function addPhoto() {
  const photo = { uri: 'file:///sink.jpg', mimeType: 'image/jpeg', fileSize: 3 };
  phonePicker.choice = [{ ...photo, width: 9, height: 9 }];
  phoneFiles.set(photo.uri, new Uint8Array(3));
  fireEvent.press(screen.getByLabelText('Add a job photo'));
}
