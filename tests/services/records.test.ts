import { getActiveBookings, getBookingById } from '@/services/bookings/booking.service';
import { getErrorMessage } from '@/services/http/error-message';
import { getMyProfile, getMySchedule } from '@/services/provider/provider-self.service';
import {
  getBookingQuotes,
  getProviderJobRequest,
  getRequestStatus,
  submitQuote,
} from '@/services/requests/job-request.service';
import type { QuoteSubmission } from '@/services/quotes/quote.types';
import { fakeService } from '@/tests/support/fake-service';

const service = fakeService();

const BOOKING = { id: 'b1', status: 'paid', bookingType: 'quote_based' };

it('reads what it can of a booking, and keeps what it does not know', async () => {
  service.on('GET', '/api/v1/bookings/b1', {
    data: {
      ...BOOKING,
      status: 'waiting_for_parts',
      latitude: '10.3157',
      longitude: 'east',
      totalAmount: '150000',
      distanceKm: '',
      serviceName: { en: 'Cleaning' },
      scheduledWindow: 'night',
      preferredWindow: 'night',
      intakeAnswers: { rooms: 3, pets: true, odd: { a: 1 } },
      jobPhotos: ['/a.jpg', null, 5],
      cancellationNoCharge: 'yes',
      insuredBy: 'somebody',
    },
  });
  await expect(getBookingById('b1')).resolves.toStrictEqual({
    ...BOOKING,
    status: 'waiting_for_parts',
    latitude: 10.3157,
    longitude: null,
    totalAmount: 150000,
    distanceKm: null,
    serviceName: null,
    scheduledWindow: 'night',
    preferredWindow: null,
    intakeAnswers: { rooms: 3, pets: true },
    jobPhotos: ['/a.jpg'],
    cancellationNoCharge: null,
    insuredBy: 'somebody',
  });
});

it('leaves out of a list what has no id, and a quote that names no price', async () => {
  service.on('GET', '/api/v1/bookings', { data: [BOOKING, { ...BOOKING, id: null }, 'odd', null] });
  await expect(getActiveBookings()).resolves.toEqual([BOOKING]);

  const quote = { id: 'q1', bookingId: 'b1', providerId: 'p1', status: 'submitted' };
  const lines = [{ unitPrice: '500', quantity: '2', description: 'Filter', itemType: 'materials' }];
  service.on('GET', '/api/v1/bookings/b1/quotes', {
    data: [{ ...quote, quotedPrice: '1000', lineItems: lines }, quote],
  });
  await expect(getBookingQuotes('b1')).resolves.toEqual([
    { ...quote, quotedPrice: 1000, lineItems: [{ ...lines[0], unitPrice: 500, quantity: 2 }] },
  ]);
});

it.each([
  [
    'a booking without an id',
    '/api/v1/bookings/b1',
    () => getBookingById('b1'),
    { status: 'paid' },
  ],
  ['no booking', '/api/v1/bookings/b1', () => getBookingById('b1'), null],
  ['no status', '/api/v1/bookings/b1/request-status', () => getRequestStatus('b1'), 'odd'],
  ['no profile', '/api/v1/providers/me', () => getMyProfile(), []],
])('fails with the sentence of whoever asked when there is %s', async (_, path, read, data) => {
  service.on('GET', path, { data });
  const failure = await read().catch((error: unknown) => error);
  expect(getErrorMessage(failure, 'We could not load this.')).toBe('We could not load this.');
});

it('knows that a Service Provider has quoted, however odd the quote', async () => {
  service.on('GET', '/api/v1/providers/me/job-requests/b1', {
    data: { id: 'b1', myQuote: { id: 'q1', status: 'submitted', quotedPrice: 'much' } },
  });
  await expect(getProviderJobRequest('b1')).resolves.toMatchObject({
    myQuote: { id: 'q1', status: 'submitted', quotedPrice: null },
  });
});

it('takes a quote for sent whatever else the answer says', async () => {
  const quote = {} as QuoteSubmission;
  for (const [data, notice] of [
    [null, undefined],
    ['odd', undefined],
    [
      { replayed: true, contactNotice: 5 },
      { replayed: true, contactNotice: null },
    ],
  ]) {
    service.on('POST', '/api/v1/bookings/b1/quotes', { data });
    await expect(submitQuote('b1', quote)).resolves.toEqual(notice);
  }
});

it('opens no day whose hours cannot be read', async () => {
  const monday = { dayOfWeek: 1, isAvailable: true, startTime: '08:00:00', endTime: '17:00:00' };
  const tuesday = { ...monday, dayOfWeek: '2', isAvailable: 'sometimes' };
  service.on('GET', '/api/v1/providers/me/schedule', { data: [monday, tuesday, {}] });
  await expect(getMySchedule()).resolves.toEqual([
    monday,
    { ...tuesday, dayOfWeek: 2, isAvailable: false },
  ]);
});
