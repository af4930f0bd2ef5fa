import assert from 'node:assert/strict';
import { afterEach, beforeEach, test } from 'node:test';

import { openApp, type OpenedApp } from '@/tests/browser/harness';
import { describeJob, signInToSend } from '@/tests/browser/steps';

const JOB_REQUEST = '/api/v1/bookings/job-request';
const DESCRIPTION = 'The kitchen sink leaks.';

let app: OpenedApp;
beforeEach(async () => {
  app = await openApp({ settings: { firstQuoteDelayMs: 2_000 } });
});
afterEach(() => app.close());

async function describeTheJob() {
  await app.visit('/request');
  await describeJob(app.page, 'plumbing', DESCRIPTION);
}
const signInWithNewNumber = () => signInToSend(app.page, '917 555 0101');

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
  assert.deepEqual(await outcome(), { sent: 2, photosOfRequests: [1] });
});

for (const [moment, call] of [
  ['while the photo goes up', '**/api/v1/job-media/*/chunks/*'],
  ['before the request arrives with it', `**${JOB_REQUEST}`],
] as const)
  test(`a request whose app is closed ${moment} goes out at the next start, which tells of the photo`, async () => {
    const { page } = app;
    const isNotThere = () => page.getByText(/^Your photos and recordings were not sent/).waitFor();
    await describeTheJob();
    await page.route(call, () => {});
    const leaves = page.waitForRequest(call);
    await signInWithNewNumber();
    await leaves;
    await app.visit('/');
    await page.unroute(call);
    await page.waitForURL('**/request-status?bookingId=*');
    await isNotThere();
    assert.deepEqual(await outcome(), { sent: 1, photosOfRequests: [0] });

    // The notice had no time to be read either: neither here nor at home.
    await page.reload();
    await isNotThere();
    await app.visit('/');
    await isNotThere();
  });
