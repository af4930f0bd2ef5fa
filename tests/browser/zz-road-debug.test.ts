import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import type { Page } from 'playwright-core';

import { SEEDED_ACCOUNTS } from '@/local-service/accounts';
import { openApp, type OpenedApp } from '@/tests/browser/harness';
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
  for (const { context } of [app, provider, staff]) context.setDefaultTimeout(Number(process.env.WAIT ?? 15000));
  for (const { context } of [provider, staff])
    await context.setGeolocation({ latitude: 10.32, longitude: 123.9 });
});
after(async () => {
  let n = 0;
  for (const { page } of [app, provider, staff]) {
    await page.screenshot({ path: `/tmp/road/p${n++}.png` });
    console.log('=====', page.url(), (await page.innerText('body')).replace(/\n+/g, ' | ').slice(0, 1500));
  }
  console.log(app.pageErrors);
  await app.close();
});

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
  console.log('quoted');

  await press(customer, /^Message/);
  await write(customer, 'Can you bring a long ladder?');
  await press(ramon, /^Message/);
  await says(ramon, 'Can you bring a long ladder?');
  await write(ramon, 'Yes, I have one.', ' to customer');
  await says(customer, 'Yes, I have one.');
  console.log('chatted');
  await customer.goBack();
  await ramon.goBack();

  await press(customer, /^See your quote/);
  await press(customer, /^Choose this quote/);
  await press(customer, /^Confirm and pay/);
  await says(customer, 'Booking confirmed');
  await press(customer, 'View booking');
  await customerSees('Booked');
  console.log('paid');
  await app.page.waitForTimeout(1500);
  console.log(ramon.url(), await ramon.innerText('body'));
});
