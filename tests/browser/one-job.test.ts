import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import type { Page } from 'playwright-core';

import { SEEDED_ACCOUNTS } from '@/local-service/accounts';
import { wordOtherwise } from '@/tests/browser/worded-otherwise';
import { openApp, type OpenedApp } from '@/tests/browser/harness';
import { booksOf } from '@/tests/browser/job-books';
import {
  addExtraCharge,
  approveAndPayExtraWork,
  describeJob,
  fillWithdrawal,
  photographWork,
  press,
  review,
  sendQuote,
  sendWithdrawal,
  sign,
  signInToSend,
  tip,
  write,
} from '@/tests/browser/steps';
import { until } from '@/tests/support/until';

type Phone = Awaited<ReturnType<OpenedApp['beside']>>;

let app: OpenedApp;
let provider: Phone;
let staff: Phone;

before(async () => {
  app = await openApp({
    // The quote comes from the second phone only.
    settings: { firstQuoteDelayMs: 3_600_000, jobStepMs: 500 },
    permissions: ['geolocation'],
  });
  provider = await app.beside('provider');
  staff = await app.beside('staff');
  for (const { context } of [provider, staff])
    await context.setGeolocation({ latitude: 10.32, longitude: 123.9 });
  // Nothing that the service may leave out or say in another way stands in anybody's way.
  for (const phone of [app, provider, staff]) await wordOtherwise(phone);
});
after(() => app.close());

test('one job from a visitor’s first word to the money that is paid out, on three phones', async () => {
  const { world } = app.service;
  const [customer, ramon, joel] = [app.page, provider.page, staff.page];
  const says = (page: Page, words: string | RegExp) =>
    page.getByText(words).filter({ visible: true }).first().waitFor();
  const customerSees = (words: string) => customer.getByLabel(`Status: ${words}`).last().waitFor();
  const jobStands = (page: Page, words: string) =>
    page.getByLabel(`Status: ${words}`).last().waitFor();

  await provider.visit('/requests');
  await staff.visit('/staff/jobs');
  await app.visit('/request');
  // Presses and live events bring the rest; a reload would lose the mark.
  for (const page of [customer, ramon, joel])
    await page.evaluate(() => Object.assign(window, { isSamePage: true }));

  await describeJob(customer, 'aircon', 'The bedroom unit drips.');
  await signInToSend(customer, SEEDED_ACCOUNTS.customer.phone.slice(3));
  await customer.waitForURL('**/request-status**');

  await says(ramon, '1 open request in your area');
  await sendQuote(ramon, 1800);
  await says(customer, 'Quote: ₱1,800.00');

  await press(customer, /^Message Villanueva Cooling/);
  await write(customer, 'Can you bring a long ladder?');
  await press(ramon, /^Message/);
  await says(ramon, 'Can you bring a long ladder?');
  await write(ramon, 'Yes, I have one.', ' to customer');
  await says(customer, 'Yes, I have one.');
  await customer.goBack();
  await ramon.goBack();

  await press(customer, /^See your quote/);
  await press(customer, /^Choose this quote/);
  await press(customer, /^Confirm and pay/);
  await says(customer, 'Booking confirmed');
  await press(customer, 'View booking');
  await customerSees('Booked');
  await ramon.getByRole('tab', { name: 'Jobs' }).click();
  await press(ramon, /^Aircon, Today.* Liza Ramos/);
  await press(ramon, /^Done by/);
  await ramon.getByRole('radio', { name: 'Joel Bautista' }).click();
  await press(joel, /^Open .* job for Liza Ramos/);
  await press(joel, 'On my way');
  await press(joel, 'Yes');
  await customerSees('On the way');
  await press(joel, "I've arrived");
  await press(joel, 'Yes');
  await customerSees('Arrived');
  await press(joel, 'Start job');
  await press(joel, 'Yes');
  await customerSees('In progress');
  await jobStands(ramon, 'Working');

  await addExtraCharge(ramon, 'Replace the drain pipe', 250);
  await press(customer, /^Extra work/);
  await approveAndPayExtraWork(customer);
  await ramon.getByRole('button', { name: /^Replace the drain pipe, ₱250.00, Paid/ }).waitFor();

  await press(ramon, 'Finish job');
  await photographWork(ramon);
  await sign(ramon);
  await press(ramon, 'Send to customer');
  await jobStands(ramon, 'Waiting for the customer');
  await jobStands(joel, 'Waiting for the customer');
  await customer.goBack();
  await customerSees('Awaiting confirm');

  await press(customer, 'Confirm job');
  await press(customer, 'Confirm job');
  await says(customer, 'How was Ramon?');
  await review(customer, 'Cold again, and no mess.');
  await says(customer, 'You reviewed this job');
  await tip(customer);
  await jobStands(ramon, 'Paid out');

  await press(ramon, 'Back', true);
  await ramon.getByRole('tab', { name: /^Earnings/ }).click();
  await ramon.getByTestId('earnings-balance').getByText('₱1,904.00').waitFor();
  await press(ramon, 'Withdraw', true);
  await fillWithdrawal(ramon);
  await sendWithdrawal(ramon);
  await says(ramon, 'Amount after fee ₱1,894.00');
  await until(() => world.payoutBooks.payouts[0]?.status === 'completed');

  const id = [...world.bookings.keys()].at(-1) ?? '';
  assert.deepEqual(booksOf(app, id), {
    requestPhotos: 1,
    said: ['Can you bring a long ladder?', 'Yes, I have one.'],
    spent: ['payment 180000', 'extra_work 25000', 'tip 10000'],
    charges: ['paid 25000'],
    checklistPhotos: 1,
    afterPhotos: 2,
    signatures: 1,
    reviewPhotos: 1,
    tips: [10_000],
    withdrawn: [190_400],
  });

  for (const page of [customer, ramon, joel])
    assert.equal(await page.evaluate(() => 'isSamePage' in window), true);
  assert.deepEqual(app.pageErrors, []);
});
