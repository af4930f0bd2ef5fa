/*
 * Tries the job request form under awkward timing: leaving during a send, tapping twice, sending
 * again while a first send is held up. Each test opens its own app through `start`, which fills
 * the shared `app` that the helpers read, so `start` must come first. Afterwards the page errors
 * are printed and that app is closed, which gives the next test a fresh service without earlier
 * bookings.
 */
import assert from 'node:assert/strict';
import { afterEach, test } from 'node:test';
import { SIGN_IN_CODE } from '@/local-service/accounts';
import { openApp, type OpenedApp, type OpenOptions } from '@/tests/browser/harness';
let app: OpenedApp;
afterEach(async () => { console.log('errors', app.pageErrors); await app.close(); });
/**
 * The page's 12 seconds take precedence over the harness's longer limit for the context. Options
 * in `o` come last, so they can replace the customer account.
 */
const start = async (o: OpenOptions = {}) => { app = await openApp({ as: 'customer', ...o }); app.page.setDefaultTimeout(12000); };
const SEND = '/api/v1/bookings/job-request';
const WORDS = 'The bathroom tap drips all night.';
const PHOTO = Buffer.from('iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==', 'base64');
const button = (name: string | RegExp) => app.page.getByRole('button', { name, exact: true });
const shot = (name: string) => app.page.screenshot({ path: `/tmp/rq-${name}.png` });
/**
 * Listening starts before the click, or the chooser could open unnoticed.
 */
async function addPhoto() {
  const choosing = app.page.waitForEvent('filechooser');
  await button('Add a job photo').click();
  await (await choosing).setFiles({ name: 'tap.png', mimeType: 'image/png', buffer: PHOTO });
}
async function fillIn() {
  await app.visit('/home');
  await app.page.getByTestId('category-tile-plumbing').click();
  await app.page.getByRole('textbox', { name: 'Describe the job' }).fill(WORDS);
  await addPhoto();
  await app.page.getByLabel('Job photo 1, Added').waitFor();
  await app.page.getByTestId('when-asap').click();
}
/**
 * Gives one photo count per booking with this description: [1] is one booking with one photo, [1,
 * 1] two such bookings, [] none.
 */
const made = () => [...app.service.world.bookings.values()].filter((b) => b.description === WORDS).map((b) => b.jobPhotos?.length);


test('S2 back during the send', async () => {
  await start(); await fillIn();
  // Must be set before the click, as it applies to the next matching request. Going back after 300
  // ms leaves about 2200 ms of the send still running.
  await app.next('POST', SEND, { delayMs: 2500 });
  await button('Send request').click();
  await app.page.waitForTimeout(300);
  await button('Go back').click();
  await app.page.getByTestId('home-resume-request').waitFor();
  await app.page.getByText(/^Request sent/).waitFor();
  await app.page.waitForTimeout(300);
  // `count` doesn't wait, hence the pause before it.
  assert.equal(await app.page.getByTestId('home-resume-request').count(), 0);
});
const toForm = async () => {
  await app.visit('/home');
  await app.page.getByText('See all').first().click();
  await app.page.waitForURL('**/services');
  await app.page.waitForTimeout(800);
  await app.page.getByRole('button', { name: /Plumbing/ }).first().click();
  await app.page.getByTestId('request-screen').waitFor();
};
test('S11 double tap on discard', async () => {
  await start(); await toForm();
  await app.page.getByRole('textbox', { name: 'Describe the job' }).fill(WORDS);
  await app.page.waitForTimeout(500);
  await button('Go back').click();
  // The 20 ms lie between press and release; the second click lands on the same spot, whatever is
  // shown there by then.
  await button('Discard draft').dblclick({ delay: 20 });
  await app.page.waitForTimeout(1200);
  console.log('S11', app.page.url());
});
test('S12 double tap on back', async () => {
  await start(); await toForm();
  await app.page.waitForTimeout(500);
  await button('Go back').dblclick({ delay: 20 });
  await app.page.waitForTimeout(1200);
  console.log('S12', app.page.url());
});
test('S13 two sends: Home resume while the first is under way', async () => {
  await start(); await fillIn();
  // Holds up the first send alone, since `times` defaults to 1. The fixed pauses before the second
  // send add up to 700 ms, well within the 4000, and the later 5500 outlast the rest.
  await app.next('POST', SEND, { delayMs: 4000 });
  await button('Send request').click();
  await app.page.waitForTimeout(200);
  await button('Go back').click();
  await app.page.getByTestId('home-resume-request').click();
  await app.page.getByRole('textbox', { name: 'Describe the job' }).waitFor();
  await app.page.waitForTimeout(500);
  await shot('s13a');
  await button('Send request').click();
  await app.page.waitForTimeout(5500);
  await shot('s13b');
  console.log('S13', app.page.url(), made());
});
