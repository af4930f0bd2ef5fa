import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { idOf } from '@/local-service/ids';
import { openApp, type OpenedApp } from '@/tests/browser/harness';
import {
  addExtraCharge,
  approveAndPayExtraWork,
  photographWork,
  press as pressOn,
  sign,
} from '@/tests/browser/steps';

const ID = idOf('booking', 'aircon');

let provider: OpenedApp;
let customer: Awaited<ReturnType<OpenedApp['beside']>>;

before(async () => {
  provider = await openApp({ as: 'provider', permissions: ['geolocation'] });
  await provider.context.setGeolocation({ latitude: 10.32, longitude: 123.9 });
  customer = await provider.beside('customer');
});
after(() => provider.close());

test('a job is done from the way there to the signature, and the customer sees each step', async () => {
  const { page } = provider;
  const press = (name: string) => pressOn(page, name);
  const customerSees = (words: string) =>
    customer.page.getByLabel(`Status: ${words}`).first().waitFor();

  await customer.visit(`/customer/booking/${ID}`);
  await customerSees('Booked');
  await provider.visit(`/provider/job/${ID}`);

  await press('On my way');
  await press('Yes');
  await page.waitForURL('**/navigate');
  await customerSees('On the way');

  // The answer is lost: the service has the step, and the screen finds that out.
  await provider.next('PATCH', '/api/v1/bookings/:id/status', { lost: true });
  await press("I've arrived");
  await page.waitForURL(`**/provider/job/${ID}`);
  await customerSees('Arrived');

  await press('Start job');
  await press('Yes');
  await customerSees('In progress');

  await provider.next('POST', '/api/v1/bookings/:id/change-orders', { lost: true });
  await addExtraCharge(page, 'Replace the drain pipe', 250);
  await page.waitForURL(`**/provider/job/${ID}`);
  await customer.visit(`/customer/booking/change-order?bookingId=${ID}`);
  await approveAndPayExtraWork(customer.page);
  await page.getByRole('button', { name: /^Replace the drain pipe, ₱250.00, Paid/ }).waitFor();
  await customer.visit(`/customer/booking/${ID}`);

  await press('Finish job');
  await photographWork(page);
  await sign(page);
  await press('Send to customer');
  await page.waitForURL(`**/provider/job/${ID}`);
  await page.getByLabel('Status: Waiting for the customer').waitFor();
  await customerSees('Awaiting confirm');

  const work = provider.service.world.jobWork.get(ID);
  assert.equal(work?.signatures.length, 1);
  assert.equal(work?.photos.filter(({ photoType }) => photoType === 'after').length, 2);
  assert.deepEqual(provider.pageErrors, []);
});
