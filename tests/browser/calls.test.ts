import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { idOf } from '@/local-service/ids';
import { payFromWallet } from '@/local-service/wallet';
import { openApp, type OpenedApp } from '@/tests/browser/harness';
import { press } from '@/tests/browser/steps';

const ID = idOf('booking', 'aircon');

let customer: OpenedApp;
let provider: Awaited<ReturnType<OpenedApp['beside']>>;

before(async () => {
  customer = await openApp({ as: 'customer' });
  provider = await customer.beside('provider');
  for (const { bookingId, messages } of customer.service.world.conversations.values())
    if (bookingId === ID) messages.length = 0;
});
after(() => customer.close());

test('two who have chatted call each other, and both see when it is over', async () => {
  const { page } = customer;
  await customer.visit(`/customer/chat/${ID}`);
  await page.getByText('Chat first to unlock calling').waitFor();
  await page.getByRole('textbox').fill('Good morning');
  await page.getByRole('button', { name: 'Send message' }).click();

  await page.getByRole('button', { name: 'Call Villanueva Cooling' }).click();
  await page.getByText('Ringing...').waitFor();

  // Calling back while it rings leads to the same call.
  await provider.visit('/provider/notifications');
  await press(provider.page, /^The customer is calling you/);
  await provider.visit(`/provider/chat/${ID}`);
  await provider.page.getByRole('button', { name: /^Call / }).click();
  await provider.page.getByText('Incoming call').waitFor();
  await customer.next('POST', '/api/v1/calls/:id/accept', { repeated: true });
  await provider.page.getByRole('button', { name: 'Answer call' }).click();
  await provider.page.getByText(/^Connected/).waitFor();
  await page.getByText(/^Connected/).waitFor();

  // The phone hangs up twice: the second time there is no call any more.
  await customer.next('POST', '/api/v1/calls/:id/end', { repeated: true });
  await page.getByRole('button', { name: 'End call' }).click();
  await page.waitForURL(`**/customer/chat/${ID}`);
  assert.equal(await page.getByText('This call is over.').count(), 0);
  await provider.page.getByText('Call ended').waitFor();
  await provider.page.getByRole('button', { name: 'Close call screen' }).click();
  await provider.page.waitForURL(`**/provider/chat/${ID}`);
  assert.deepEqual(customer.pageErrors, []);
});

test('an open chat learns by itself that its request was booked', async () => {
  const { world } = customer.service;
  const booking = world.bookings.get(ID);
  assert.ok(booking);
  const { providerUserId } = booking;
  Object.assign(booking, { status: 'quoted', providerUserId: null });
  await customer.visit(`/customer/chat/${ID}?provider=${providerUserId}`);
  await provider.visit(`/provider/chat/${ID}`);
  const sides = [
    [customer.page, 'View booking'],
    [provider.page, 'View job'],
  ] as const;
  for (const [page] of sides) {
    await page.getByText('Good morning').waitFor();
    assert.equal(await page.getByRole('button', { name: /^Call / }).count(), 0);
  }

  Object.assign(booking, { status: 'payment_pending', providerUserId });
  payFromWallet(world, booking);
  for (const [page, way] of sides) {
    await page.getByRole('button', { name: /^Call / }).waitFor();
    await press(page, 'More options');
    await page.getByText(way).waitFor();
  }
});
