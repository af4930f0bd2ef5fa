import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { openApp, type OpenedApp } from '@/tests/browser/harness';

let app: OpenedApp;
before(async () => {
  app = await openApp({ as: 'customer' });
});
after(() => app.close());

test('a screen that could not load offline fills by itself once the connection is back', async () => {
  const { page, context } = app;
  await app.visit('/home');
  await page.getByTestId('category-tile-aircon').waitFor();
  await context.setOffline(true);
  await page.getByLabel("You're offline").waitFor();
  await page.getByTestId('home-search-prompt').click();
  await page.getByTestId('search-field').fill('labada');
  await page.getByText("Couldn't search").waitFor();

  await context.setOffline(false);
  await page.getByRole('button', { name: 'Open Wash, dry and fold service' }).waitFor();
  assert.equal(await page.getByTestId('search-field').inputValue(), 'labada');
  assert.deepEqual(app.pageErrors, []);
});
