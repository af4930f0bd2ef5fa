/*
 * Drives the built app as a signed-in customer through search and through a failing catalogue.
 * Both tests share one browser, page and service, opened once before them and closed after the
 * last. Each starts by visiting /home, so neither depends on the screen the other left.
 */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { openApp, type OpenedApp } from '@/tests/browser/harness';

let app: OpenedApp;

before(async () => {
  app = await openApp({ as: 'customer' });
});
after(() => app.close());

const shows = (testId: string) => app.page.getByTestId(testId).waitFor();

async function search(text: string) {
  await app.visit('/home');
  await app.page.getByTestId('home-search-prompt').click();
  await app.page.getByTestId('search-field').fill(text);
}

test('a customer finds a service from Home and asks for it', async () => {
  for (const [words, service] of [
    ['labada', 'Wash, dry and fold'],
    ['aircon', 'Aircon repair'],
  ] as const) {
    await search(words);
    await app.page.getByRole('button', { name: `Open ${service} service` }).waitFor();
  }
  // Relies on the loop's last search, whose results are still on screen, so the aircon pair must
  // stay last.
  await app.page.getByRole('button', { name: 'Open Aircon repair service' }).click();
  await app.page.waitForURL('**/customer/booking/job-request');
});

test('Home opens after the service failed, with the pictures that the app carries', async () => {
  const { page } = app;
  const catalogue = '**/api/v1/catalog';
  await page.route(catalogue, (route) => route.fulfill({ status: 403, json: { success: false } }));
  await app.visit('/home');
  await page.getByText("Couldn't load services").waitFor();
  await page.unroute(catalogue);

  // The service's own answer passes through with just the first entry's photo address changed, to
  // one that yields no picture.
  await page.route(catalogue, async (route) => {
    const response = await route.fetch();
    const answer = await response.json();
    answer.data[0].photoUrl = 'http://127.0.0.1:9/gone.jpg';
    await route.fulfill({ response, json: answer });
  });
  await page.getByTestId('home-load-error-retry').click();
  await shows('category-tile-aircon');
  // A picture's naturalWidth is 0 until it loads, and stays 0 if it fails. The count is needed
  // too, because `every` is true for an empty list.
  await page.waitForFunction(() => {
    const pictures = Array.from(document.querySelectorAll('[data-testid^="category-tile-"] img'));
    return pictures.length === 6 && pictures.every((one) => (one as HTMLImageElement).naturalWidth);
  });
  assert.deepEqual(app.pageErrors, []);
});
