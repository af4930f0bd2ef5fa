import assert from 'node:assert/strict';
import { after, afterEach, beforeEach, test } from 'node:test';

import { SIGN_IN_CODE } from '@/local-service/accounts';
import { openApp, type OpenedApp } from '@/tests/browser/harness';

let app: OpenedApp;
beforeEach(async () => {
  app = await openApp({ settings: { firstQuoteDelayMs: 2_000 } });
});
afterEach(() => app.close());
after(() => undefined);

const button = (name: string | RegExp) => app.page.getByRole('button', { name, exact: true });

/** One green point as a picture. */
const PHOTO = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
  'base64',
);

async function describeTheJob() {
  const { page } = app;
  await app.visit('/request');
  await page.getByTestId('public-request-category-plumbing').click();
  await page.getByTestId('public-request-description').fill('The kitchen sink leaks.');
  const choosing = page.waitForEvent('filechooser');
  await button('Add a job photo').click();
  await (await choosing).setFiles({ name: 'sink.png', mimeType: 'image/png', buffer: PHOTO });
  await page.getByLabel('Job photo 1, Ready to send').waitFor();
  await page.getByTestId('when-asap').click();
  await page.getByTestId('public-request-province').click();
  await page.getByRole('radio', { name: /^Cebu/ }).click();
  await page.getByTestId('public-request-city').click();
  await page.getByRole('radio', { name: /^Cebu City/ }).click();
  await page.getByTestId('public-request-barangay').fill('Lahug');
  await page.getByTestId('public-request-street').fill('88 Gorordo Avenue');
}

async function signInWithNewNumber() {
  const { page } = app;
  await page.getByText('Continue to send request').click();
  await page.getByTestId('auth-method-tab-phone').click();
  await page.getByPlaceholder('9XX XXX XXXX').fill('0917 555 0101');
  await button('Send code').click();
  await page.getByText('Enter the 6-digit code').waitFor();
  await page.keyboard.type(SIGN_IN_CODE);
}

function theOnlyRequest() {
  const sent = [...app.service.world.bookings.values()].filter(
    ({ description }) => description === 'The kitchen sink leaks.',
  );
  assert.equal(sent.length, 1);
  return sent[0];
}

test('a visitor describes a job, signs in, and sees the first quote', async () => {
  const { page } = app;
  await describeTheJob();
  await signInWithNewNumber();
  await page.waitForURL('**/request-status**');
  console.log(await page.getByTestId('public-request-screen').count(), page.url());
  await page.getByTestId(/^request-detail-answer-/).first().waitFor();
  const request = theOnlyRequest();
  console.log(request?.jobPhotos, request?.mediaIds, app.service.control?.seen('POST').map((c) => c.path));
  await page.goBack();
  await page.waitForTimeout(1500);
  console.log(page.url());
  await page.screenshot({ path: '/tmp/look-r2/back.png' });
  theOnlyRequest();
});

test('lost', async () => {
  const { page } = app;
  await describeTheJob();
  await app.next('POST', '/api/v1/bookings/job-request', { lost: true });
  await signInWithNewNumber();
  await page.getByTestId('request-send-failed').waitFor();
  await page.waitForTimeout(500);
  await page.screenshot({ path: '/tmp/look-r2/lost.png' });
  await page.getByTestId('public-request-send').click();
  await page.waitForURL('**/request-status**');
  theOnlyRequest();
});
