import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import type { Locator } from 'playwright-core';

import { idOf } from '@/local-service/ids';
import { openApp, type OpenedApp } from '@/tests/browser/harness';

const ID = idOf('booking', 'aircon');
const PHOTO = 'assets/app/icon.png';

let provider: OpenedApp;
let customer: Awaited<ReturnType<OpenedApp['beside']>>;

before(async () => {
  provider = await openApp({ as: 'provider', permissions: ['geolocation'] });
  await provider.context.setGeolocation({ latitude: 10.32, longitude: 123.9 });
  customer = await provider.beside('customer');
});
after(() => provider.close());

async function takePhoto(button: Locator): Promise<void> {
  const chooser = provider.page.waitForEvent('filechooser');
  await button.click();
  await (await chooser).setFiles(PHOTO);
}

async function sign(): Promise<void> {
  const { page } = provider;
  const box = page.getByRole('img', { name: 'Signature box' });
  await box.scrollIntoViewIfNeeded();
  const area = await box.boundingBox();
  assert.ok(area);
  await page.mouse.move(area.x + 40, area.y + 90);
  await page.mouse.down();
  await page.mouse.move(area.x + 120, area.y + 40, { steps: 5 });
  await page.mouse.move(area.x + 200, area.y + 120, { steps: 5 });
  await page.mouse.up();
  await page.getByText(/^Signed at /).waitFor();
}

test('a job is done from the way there to the signature, and the customer sees each step', async () => {
  const { page } = provider;
  const press = (name: string | RegExp) => page.getByRole('button', { name }).last().click();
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

  await press(/^Add extra charge/);
  await page.getByLabel('What is extra?').fill('Replace the drain pipe');
  await page.getByLabel('Amount in pesos').fill('250');
  await provider.next('POST', '/api/v1/bookings/:id/change-orders', { lost: true });
  await press('Send to customer');
  await page.waitForURL(`**/provider/job/${ID}`);
  await customer.visit(`/customer/booking/change-order?bookingId=${ID}`);
  const customerPresses = (name: string | RegExp) =>
    customer.page.getByRole('button', { name }).last().click();
  await customerPresses(/^Approve/);
  await customerPresses(/^Approve/);
  await customerPresses(/^Pay/);
  await page.getByRole('button', { name: /^Replace the drain pipe, ₱250.00, Paid/ }).waitFor();
  await customer.visit(`/customer/booking/${ID}`);

  await press('Finish job');
  await page.waitForURL('**/checklist');
  await takePhoto(page.getByRole('button', { name: 'Add photo for Test that everything works' }));
  const required = page.getByRole('checkbox', { checked: false });
  for (let left = 5; left > 0; left -= 1) await required.first().click();
  await press('Next: finish job');

  await page.waitForURL('**/complete');
  await takePhoto(page.getByRole('button', { name: 'Add photo 1 of 4' }));
  await takePhoto(page.getByRole('button', { name: 'Add photo 2 of 4' }));
  await sign();
  await press('Send to customer');
  await page.waitForURL(`**/provider/job/${ID}`);
  await page.getByLabel('Status: Waiting for the customer').waitFor();
  await customerSees('Awaiting confirm');

  const work = provider.service.world.jobWork.get(ID);
  assert.equal(work?.signatures.length, 1);
  assert.equal(work?.photos.filter(({ photoType }) => photoType === 'after').length, 2);
  assert.deepEqual(provider.pageErrors, []);
});
