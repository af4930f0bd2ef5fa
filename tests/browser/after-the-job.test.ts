import assert from 'node:assert/strict';
import { after, afterEach, before, beforeEach, describe, test } from 'node:test';

import { SEEDED_ACCOUNTS } from '@/local-service/accounts';
import type { BookingRecord } from '@/local-service/bookings';
import { takeStep } from '@/local-service/job-road';
import { drawPicture } from '@/local-service/pictures';
import { openApp, type OpenedApp } from '@/tests/browser/harness';
import { until } from '@/tests/support/until';

let app: OpenedApp;
let booking: BookingRecord;

before(async () => {
  app = await openApp({ as: 'customer' });
});
after(() => app.close());
beforeEach(() => {
  const { world, control } = app.service;
  // The aircon job of tomorrow, whose Service Provider does nothing by himself.
  const paid = [...world.bookings.values()].find(
    ({ providerUserId }) => providerUserId === SEEDED_ACCOUNTS.provider.id,
  );
  assert.ok(paid);
  booking = Object.assign(paid, { status: 'paid', escrowStatus: 'held', totalAmount: 120_000 });
  world.wallets.clear();
  world.jobWork.clear();
  world.changeOrders.length = 0;
  control.reset();
});

const button = (name: string | RegExp) => app.page.getByRole('button', { name });
const radio = (name: string) => app.page.getByRole('radio', { name });

/** The work is done, up to this step. */
function go(...steps: BookingRecord['status'][]) {
  for (const step of steps) takeStep(app.service.world, booking, step);
}
const toDone = () =>
  go('provider_en_route', 'provider_arrived', 'in_progress', 'completed_by_provider');

/** What the service took out of the customer's wallet, by kind. */
const spent = (kind: string) =>
  (app.service.world.wallets.get(booking.customerId)?.entries ?? [])
    .filter(({ type }) => type === kind)
    .map(({ amount }) => amount);

async function addReview() {
  await radio('Overall rating, 5 stars').click();
  await button('Add details').click();
  const choosing = app.page.waitForEvent('filechooser');
  await button('Add review photo').click();
  await button('Photo Library').click();
  const picture = { name: 'aircon.png', mimeType: 'image/png', buffer: drawPicture('aircon') };
  await (await choosing).setFiles(picture);
  await button('Remove review photo 1').waitFor();
  await app.page.getByLabel('Comment (optional)').fill('Cold again, and no mess.');
  await button('Send review').click();
}

async function addTip() {
  await button('Add a tip').click();
  await radio('Tip ₱100.00').click();
  await button('Send tip ₱100.00').click();
  await app.page.getByText('You tipped ₱100.00').waitFor();
}

function assertThankedOnce() {
  const work = app.service.world.jobWork.get(booking.id);
  assert.equal(booking.status, 'confirmed');
  assert.equal(work?.review?.rating, 5);
  assert.equal((work?.review as { imageUrls?: string[] } | null)?.imageUrls?.length, 1);
  assert.equal(work?.tips.length, 1);
  assert.deepEqual(spent('tip'), [-10_000]);
}

test('a finished job is confirmed, reviewed with a photo and tipped', async () => {
  toDone();
  await app.visit(`/customer/booking/${booking.id}`);
  await button('Confirm job').click();
  await button('Confirm job').last().click();
  await app.page.getByText('How was Ramon?').waitFor();
  await addReview();
  await app.page.getByText('You reviewed this job').waitFor();
  await addTip();
  assertThankedOnce();
  assert.deepEqual(app.pageErrors, []);
});

test('the same, with the answer to each press lost', async () => {
  toDone();
  await app.next('PATCH', '/api/v1/bookings/:id/status', { lost: true });
  await app.next('POST', '/api/v1/reviews', { lost: true });
  await app.next('POST', '/api/v1/tips', { lost: true });
  await app.visit(`/customer/booking/complete?bookingId=${booking.id}`);
  await button('Confirm job').click();
  await app.page.getByText('Job confirmed.').waitFor();
  await button('Open booking').click();
  await button('Rate this job').click();
  await addReview();
  await app.page.getByText('You reviewed this job').waitFor();
  await addTip();
  assertThankedOnce();
});

describe('a booking that waits for its payment is paid once', () => {
  const pay = () => button('Pay ₱1,200.00').click();

  beforeEach(async () => {
    Object.assign(booking, {
      status: 'payment_pending',
      escrowStatus: null,
      paymentMethod: null,
      paymentIntentId: null,
    });
    await app.visit(`/customer/booking/pay?bookingId=${booking.id}`);
  });
  afterEach(async () => {
    await app.page.getByText('Booking confirmed').waitFor();
    assert.deepEqual(spent('payment'), [-120_000]);
  });

  for (const trouble of ['lost', 'repeated']) {
    test(`though the connection breaks: ${trouble}`, async () => {
      await app.next('POST', '/api/v1/payments/intent', { [trouble]: true });
      await pay();
    });
  }

  test('though the app was closed while it paid', async () => {
    const delayMs = 3000;
    await app.next('POST', '/api/v1/payments/intent', { delayMs });
    await pay();
    await until(() => app.service.control.seen('POST', '/api/v1/payments/intent').length > 0);
    await app.page.reload();
    await pay();
    // The first one is carried out last.
    await app.page.waitForTimeout(delayMs);
  });
});

test('extra work is approved and paid once, though both answers are lost', async () => {
  go('provider_en_route', 'provider_arrived', 'in_progress');
  app.service.world.changeOrders.push({
    id: 'a0000000-0000-4000-8000-0000000000e1',
    bookingId: booking.id,
    status: 'pending',
    description: 'A new compressor',
    additionalAmount: 90_000,
    additionalTotal: 90_000,
    createdAt: new Date().toISOString(),
  });
  await app.visit(`/customer/booking/${booking.id}`);
  await button(/^Extra work/).click();
  await app.next('POST', '/api/v1/bookings/change-orders/:id/respond', { lost: true });
  await app.next('POST', '/api/v1/bookings/change-orders/:id/pay', { lost: true });
  await button('Approve change order for ₱900.00').click();
  await button('Approve').last().click();
  await button('Pay approved change order from wallet').click();
  await app.page.getByText('Paid', { exact: true }).waitFor();
  assert.deepEqual(spent('payment'), [-90_000]);
  assert.deepEqual(app.pageErrors, []);
});
