import assert from 'node:assert/strict';
import { after, before, beforeEach, test } from 'node:test';

import { openApp, type OpenedApp } from '@/tests/browser/harness';
import { until } from '@/tests/support/until';

let app: OpenedApp;

before(async () => {
  app = await openApp({ as: 'customer', settings: { requestFirstBooking: false } });
});
after(() => app.close());
beforeEach(() => {
  app.service.world.bookings.clear();
  app.service.world.wallets.clear();
  app.service.control.reset();
});

const button = (name: string | RegExp) => app.page.getByRole('button', { name });
const radio = (name: string | RegExp) => app.page.getByRole('radio', { name });

/** Goes from the service to the checkout, as far as the Pay button. */
async function chooseEverything() {
  await app.visit('/customer/category/aircon');
  await button(/^View Window type cleaning/).click();
  await button('Customize service').click();
  await app.page.getByRole('checkbox', { name: 'Weekend or holiday, add ₱150.00' }).click();
  await button('Continue with 1 add-on • ₱750.00').click();
  await button('Select service address').click();
  await app.page.getByLabel('Confirm service address').getByText('12 Gorordo Avenue').waitFor();
  await button('Confirm address').click();
  await radio(/^Select date/)
    .first()
    .click();
  await radio('Select time 17:00').click();
  await button('Proceed to Payment • ₱750.00').click();
  await radio('Wallet balance, available').click();
}

/** What the service has: the bookings, and the payments out of the customer's wallet. */
function booked() {
  const { bookings, wallets } = app.service.world;
  const entries = [...wallets.values()].flatMap((wallet) => wallet.entries);
  return {
    statuses: [...bookings.values()].map(({ status }) => status),
    payments: entries.filter(({ type }) => type === 'payment').map(({ amount }) => amount),
  };
}

const once = { statuses: ['paid'], payments: [-75_000] };

test('a customer books a service at its price and pays from the wallet', async () => {
  await app.visit('/home');
  await chooseEverything();
  await button('Pay ₱750.00').click();
  await app.page.getByText('Booking confirmed').waitFor();
  assert.deepEqual(booked(), once);
  const [booking] = app.service.world.bookings.values();
  assert.match(booking?.scheduledAt ?? '', /T09:00:00\.000Z$/);

  // The way back doesn't lead into the form again, where nothing would be booked.
  await button('View booking').click();
  await app.page.waitForURL(`**/customer/booking/${booking?.id}`);
  await app.page.goBack();
  await app.page.getByTestId('home-screen').waitFor();
});

test('lost answers lead neither to a second booking nor to a second payment', async () => {
  await chooseEverything();
  await app.next('POST', '/api/v1/bookings', { lost: true });
  await app.next('POST', '/api/v1/payments/intent', { lost: true });
  await button('Pay ₱750.00').click();
  await app.page.getByText('Booking confirmed').waitFor();
  assert.deepEqual(booked(), once);
});

test('requests that the browser repeats by itself leave one booking, paid once', async () => {
  await chooseEverything();
  await app.next('POST', '/api/v1/bookings', { repeated: true });
  await app.next('POST', '/api/v1/payments/intent', { repeated: true });
  await button('Pay ₱750.00').click();
  await app.page.getByText('Booking confirmed').waitFor();
  await until(() => booked().statuses.includes('cancelled_by_customer'));
  assert.deepEqual(booked(), { ...once, statuses: ['cancelled_by_customer', 'paid'] });
});

test('whoever books again after the app was closed while it paid is shown the paid booking', async () => {
  await chooseEverything();
  await app.next('POST', '/api/v1/payments/intent', { lost: true, delayMs: 300 });
  await button('Pay ₱750.00').click();
  await until(() => app.service.control.seen('POST', '/api/v1/payments/intent').length > 0);
  await chooseEverything(); // by addresses typed into the browser, which start the app anew
  await button('Pay ₱750.00').click();
  await app.page.getByText('Booking confirmed').waitFor();
  assert.deepEqual(booked(), once);
});

test('a booking that could not be found after its answer was lost is found at the next try', async () => {
  await chooseEverything();
  await app.next('POST', '/api/v1/bookings', { lost: true });
  await app.next('GET', '/api/v1/bookings', { cut: true });
  await button('Pay ₱750.00').click();
  await app.page.getByText('No connection. Try again.').waitFor();
  await button('Pay ₱750.00').click();
  await app.page.getByText('Booking confirmed').waitFor();
  assert.deepEqual(booked(), once);
  assert.deepEqual(app.pageErrors, []);
});
