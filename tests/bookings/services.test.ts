import { getBookingProofSummary } from '@/services/bookings/booking-proof-summary.service';
import {
  listBookingPhotos,
  uploadBookingPhoto,
  uploadSignature,
} from '@/services/bookings/booking-photos.service';
import * as jobDay from '@/services/bookings/job-day.service';
import {
  createCustomerReview,
  getBookingReview,
  getCustomerReviewByBooking,
  reportReview,
} from '@/services/bookings/reviews.service';
import { getBookingTips, getTipLimits, sendTip } from '@/services/bookings/tips.service';
import { fakeService } from '@/tests/support/fake-service';

const service = fakeService();

const ID = 'a/b';
const BOOKING = '/api/v1/bookings/a%2Fb';
const REVIEWS = '/api/v1/reviews';
const TIP = { bookingId: ID, amount: 5000, paymentMethod: 'wallet' } as const;

test.each<[call: string, send: () => Promise<unknown>, body?: unknown]>([
  [`POST ${BOOKING}/confirm-paid`, () => jobDay.confirmPaidJob(ID)],
  [`POST ${BOOKING}/find-another-provider`, () => jobDay.findAnotherProvider(ID)],
  [`POST ${BOOKING}/report-no-show`, () => jobDay.reportProviderNoShow(ID), {}],
  [
    `POST ${BOOKING}/reschedule-requests`,
    () => jobDay.requestReschedule(ID, '2030-01-05T01:00:00Z', '  '),
    { proposedScheduledAt: '2030-01-05T01:00:00Z' },
  ],
  [
    'POST /api/v1/reschedule-requests/a%2Fb/respond',
    () => jobDay.respondToReschedule(ID, 'declined'),
    { decision: 'declined' },
  ],
  [
    `POST ${BOOKING}/arrival-override`,
    () => jobDay.overrideArrival(ID, ' He is here '),
    { reason: 'He is here' },
  ],
  [
    `POST ${BOOKING}/stop-after-arrival`,
    () => jobDay.stopJobAfterArrival(ID, ' It floods'),
    { reason: 'It floods' },
  ],
  [`POST ${REVIEWS}/a%2Fb/report`, () => reportReview(ID, 'untrue', ' \n'), { reason: 'untrue' }],
  [
    `POST ${REVIEWS}/customer`,
    () => createCustomerReview({ bookingId: ID, rating: 4 }),
    { bookingId: ID, rating: 4 },
  ],
  ['POST /api/v1/tips', () => sendTip({ ...TIP, message: '' }), TIP],
])('%s', async (call, send, ...[body]) => {
  const [method = '', path = ''] = call.split(' ');
  service.on(method, path, { data: { newBookingId: 'b2', rating: 4 } });
  await send();
  const [sent] = service.calls;
  expect(sent?.body).toEqual(body);
  expect('content-type' in (sent?.headers ?? {})).toBe(body !== undefined);
});

test('what nobody has written yet is read as none', async () => {
  for (const path of [
    `${REVIEWS}/booking/a%2Fb`,
    `${REVIEWS}/booking/a%2Fb/customer-review`,
    '/api/v1/tips/booking/a%2Fb',
    `${BOOKING}/reschedule-requests`,
  ])
    service.on('GET', path, { data: null });
  // Not undefined, which the query cache takes for a read that failed.
  await expect(getBookingReview(ID)).resolves.toBeNull();
  await expect(getCustomerReviewByBooking(ID)).resolves.toBeNull();
  await expect(getBookingTips(ID)).resolves.toEqual([]);
  await expect(jobDay.getRescheduleRequests(ID)).resolves.toEqual([]);
});

test('the limits of a tip keep whether they name amounts, whatever those are', async () => {
  service.on('GET', '/api/v1/tips/limits', { data: { maxCents: 9, presetAmountsPhp: null } });
  expect('presetAmountsPhp' in (await getTipLimits())).toBe(true);
  service.on('GET', '/api/v1/tips/limits', { data: { maxCents: 9 } });
  expect('presetAmountsPhp' in (await getTipLimits())).toBe(false);
});

const PHOTO = { id: 'p1', photoType: 'after', uploadedByRole: 'provider', uploadedAt: null };
const LIST = '/api/v1/uploads/booking-photo/a%2Fb';

test('photos come with links that can be opened, of one kind or all', async () => {
  const links = ['files/1.jpg', '/files/1.jpg', 'HTTPS://cdn.test/1.jpg', 7];
  service.on('GET', LIST, { data: links.map((storageUrl) => ({ ...PHOTO, storageUrl })) });
  const photos = await listBookingPhotos(ID);
  const own = 'http://service.test/files/1.jpg';
  expect(photos.map(({ storageUrl }) => storageUrl)).toEqual([own, own, links[2], null]);

  await listBookingPhotos(ID, 'after');
  expect(service.calls.map(({ query }) => query)).toEqual([{}, { photoType: 'after' }]);
  service.on('GET', LIST, { data: {} });
  await expect(listBookingPhotos(ID)).rejects.toThrow();
});

test.each([
  ['file:///cache/IMG.PNG?size=2', 'photo.png', 'image/png'],
  ['file:///cache/photo.heic', 'photo.jpg', 'image/jpeg'],
])('%s goes up as %s, and the platform names the boundary of the form', async (uri, name, type) => {
  service.on('POST', '/api/v1/uploads/booking-photo', { data: { ...PHOTO, storageUrl: '/1' } });
  const photo = await uploadBookingPhoto({ uri, bookingId: ID, photoType: 'after' });
  expect(photo.storageUrl).toBe('http://service.test/1');
  const [sent] = service.calls;
  expect(sent?.headers).not.toHaveProperty('content-type');
  expect(sent?.body).toEqual({
    photo: expect.objectContaining({ uri, name, type }),
    bookingId: ID,
    photoType: 'after',
  });
});

test('a signature goes up as a PNG, with only what is known of it', async () => {
  service.on('POST', '/api/v1/uploads/booking-signature', { data: { storageUrl: '/1' } });
  await uploadSignature({ uri: 'file:///s.tmp', signatureType: 'customer_acceptance' });
  const [sent] = service.calls;
  expect(sent?.headers).not.toHaveProperty('content-type');
  expect(sent?.body).toEqual({
    signature: expect.objectContaining({ name: 'signature.png', type: 'image/png' }),
    signatureType: 'customer_acceptance',
  });
});

const RECORD = {
  booking: {},
  readiness: {
    stage: 'provider_submitted',
    readyForProviderCompletion: true,
    afterPhotosRequired: 1,
    blockers: [],
  },
  photos: [],
  signatures: { records: [] },
  changeOrders: [],
  communications: {},
};

test.each<[what: string, change: object, isComplete: boolean]>([
  ['without a checklist', {}, true],
  ['that leaves out its empty lists', { photos: undefined, signatures: {} }, true],
  ['whose photos are no list', { photos: 'none' }, false],
  ['without messages', { communications: undefined }, false],
  ['that counts in words', { readiness: { ...RECORD.readiness, afterPhotosRequired: '1' } }, false],
])('a work record %s', async (_, change, isComplete) => {
  service.on('GET', `${BOOKING}/proof-summary`, { data: { ...RECORD, ...change } });
  const read = getBookingProofSummary(ID);
  if (isComplete) await expect(read).resolves.toEqual(RECORD);
  else await expect(read).rejects.toThrow('The booking work record response is incomplete.');
});
