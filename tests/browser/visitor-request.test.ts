import assert from 'node:assert/strict';
import { afterEach, beforeEach, test } from 'node:test';

import { SIGN_IN_CODE } from '@/local-service/accounts';
import { openApp, type OpenedApp } from '@/tests/browser/harness';

const JOB_REQUEST = '/api/v1/bookings/job-request';
const DESCRIPTION = 'The kitchen sink leaks.';

let app: OpenedApp;
beforeEach(async () => {
  app = await openApp({ settings: { firstQuoteDelayMs: 2_000 } });
});
afterEach(() => app.close());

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
  await page.getByTestId('public-request-description').fill(DESCRIPTION);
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

/** How often the request was sent, and what the service made of it. */
async function outcome() {
  const { service } = app;
  const calls = await fetch(`${service.url}/control/calls?method=POST&path=${JOB_REQUEST}`);
  const { length: sent } = (await calls.json()) as unknown[];
  const requests = [...service.world.bookings.values()].filter(
    ({ description }) => description === DESCRIPTION,
  );
  return { sent, photosOfRequests: requests.map(({ jobPhotos }) => jobPhotos?.length) };
}

test('a visitor describes a job, signs in, and sees the first quote arrive', async () => {
  const { page } = app;
  await describeTheJob();
  await signInWithNewNumber();
  await page.waitForURL('**/request-status?bookingId=*');
  await page.getByText('Waiting for quotes').waitFor();
  await page.getByTestId(/^request-detail-answer-/).waitFor();
  assert.deepEqual(await outcome(), { sent: 1, photosOfRequests: [1] });

  await page.goBack();
  await page.getByText('Choose a service').waitFor();
  assert.equal(await page.getByTestId('public-request-description').inputValue(), '');
  assert.deepEqual(await outcome(), { sent: 1, photosOfRequests: [1] });
  assert.deepEqual(app.pageErrors, []);
});

test('a lost answer does not make a second request', async () => {
  const { page } = app;
  await describeTheJob();
  await app.next('POST', JOB_REQUEST, { lost: true });
  await signInWithNewNumber();
  await page.waitForURL('**/request-status?bookingId=*');
  assert.deepEqual(await outcome(), { sent: 1, photosOfRequests: [1] });
});
