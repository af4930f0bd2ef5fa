import assert from 'node:assert/strict';
import { after, afterEach, before, beforeEach, describe, test } from 'node:test';

import { SEEDED_ACCOUNTS } from '@/local-service/accounts';
import type { BookingRecord } from '@/local-service/bookings';
import { takeStep } from '@/local-service/job-road';
import type { ChangeOrder } from '@/services/bookings/booking.types';
import { auditAccessibility } from '@/tests/browser/accessibility-audit';
import { openApp, type OpenedApp } from '@/tests/browser/harness';
import { review, tip } from '@/tests/browser/steps';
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

/** The work is done, up to this step. */
function go(...steps: BookingRecord['status'][]) {
  for (const step of steps) takeStep(app.service.world, booking, step);
}
const toDone = () =>
  go('provider_en_route', 'provider_arrived', 'in_progress', 'completed_by_provider');

const extraWork = (): ChangeOrder => ({
  id: 'a0000000-0000-4000-8000-0000000000e1',
  bookingId: booking.id,
  status: 'pending',
  description: 'A new compressor',
  additionalAmount: 90_000,
  additionalTotal: 90_000,
  createdAt: new Date().toISOString(),
});

/** What the service took out of the customer's wallet, by kind. */
const spent = (kind: string) =>
  (app.service.world.wallets.get(booking.customerId)?.entries ?? [])
    .filter(({ type }) => type === kind)
    .map(({ amount }) => amount);

const addReview = () => review(app.page, 'Cold again, and no mess.');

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
  await tip(app.page);
  assertThankedOnce();
  assert.deepEqual(app.pageErrors, []);
});

for (const trouble of ['lost', 'repeated']) {
  test(`the same over a connection that breaks at each press: ${trouble}`, async () => {
    toDone();
    await app.next('PATCH', '/api/v1/bookings/:id/status', { [trouble]: true });
    await app.next('POST', '/api/v1/reviews', { [trouble]: true });
    // One that is repeated by the browser itself would be a second tip: only the service can tell them apart.
    await app.next('POST', '/api/v1/tips', { lost: true });
    await app.visit(`/customer/booking/complete?bookingId=${booking.id}`);
    await button('Confirm job').click();
    await app.page.getByText('Job confirmed.').waitFor();
    await button('Open booking').click();
    await button('Rate this job').click();
    await addReview();
    await app.page.getByText('You reviewed this job').waitFor();
    await tip(app.page);
    assertThankedOnce();
  });
}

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
    const delayMs = 6000;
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
  app.service.world.changeOrders.push(extraWork());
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

test('the screens can be used with a screen reader', async () => {
  const findings: Record<string, string[]> = {};
  async function audit(screen: string, words: string, press?: string) {
    await app.visit(`/customer/booking/${screen}?bookingId=${booking.id}`);
    await app.page.getByText(words).filter({ visible: true }).first().waitFor();
    if (press) await button(press).click();
    const found = await auditAccessibility(app.page);
    if (found.length > 0) findings[screen] = found;
  }
  toDone();
  await audit('complete', 'Work record');
  await audit('dispute', 'What happened?');
  await audit('photos', 'Compare with 2 after photos');
  await audit('tip', 'Other');
  go('confirmed');
  await audit('review', 'How was the service?', 'Add details');
  Object.assign(booking, { status: 'payment_pending', paymentMethod: null, paymentIntentId: null });
  await audit('pay', 'Credit or debit card');
  Object.assign(booking, { status: 'in_progress' });
  app.service.world.changeOrders.push(extraWork());
  await audit('change-order', 'Extra total');
  assert.deepEqual(findings, {});
});
