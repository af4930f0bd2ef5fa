import assert from 'node:assert/strict';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { after, before, test } from 'node:test';

import { buildWeb } from '@/scripts/lib/build-web.mjs';
import { openApp, type OpenedApp } from '@/tests/browser/harness';

const build = mkdtempSync(path.join(tmpdir(), 'dalvenora-ui-kit-'));
let app: OpenedApp;

before(async () => {
  await buildWeb({ out: build, routes: 'tests/browser/gallery' });
  app = await openApp({ build });
});
after(async () => {
  await app?.close();
  rmSync(build, { recursive: true, force: true });
});

test('a screen reader in a browser hears what is chosen and open, and the space bar chooses', async () => {
  const { page } = app;
  await app.visit('/choices');

  await page.getByRole('tab', { name: 'Privacy Policy', selected: false }).first().click();
  await page.getByRole('tab', { name: 'Privacy Policy', selected: true }).first().waitFor();

  await page.getByRole('radio', { name: '20 km', checked: false }).first().press(' ');
  await page.getByRole('radio', { name: '20 km', checked: true }).first().waitFor();
  await page.getByRole('checkbox', { name: /^I agree/, checked: true }).press(' ');
  await page.getByRole('checkbox', { name: /^I agree/, checked: false }).waitFor();

  await page.getByRole('button', { name: 'Why join', expanded: false }).click();
  await page.getByRole('button', { name: 'Why join', expanded: true }).waitFor();

  await page.getByRole('button', { name: 'Open filters' }).click();
  const filters = page.getByRole('dialog', { name: 'Filter options' });
  await filters.getByRole('checkbox', { name: 'Price', checked: false }).press(' ');
  await filters.getByRole('checkbox', { name: 'Price', checked: true }).waitFor();
  await page.keyboard.press('Escape');
  await filters.waitFor({ state: 'detached' });
});

test('a screen reader in a browser hears that a button is busy and what is wrong with a field', async () => {
  const { page } = app;
  await app.visit('/controls');
  const busy = page.getByRole('button', { name: 'primary', disabled: true }).nth(1);
  assert.equal(await busy.getAttribute('aria-busy'), 'true');

  await app.visit('/fields');
  const email = page.getByRole('textbox', { name: 'E-mail' }).first();
  assert.equal(await email.getAttribute('aria-invalid'), 'true');
  const message = page.locator(`[id="${await email.getAttribute('aria-describedby')}"]`);
  assert.equal(await message.textContent(), 'Enter a whole address.');

  // The cells are one group; the keyboard goes to the field behind them.
  await page.getByRole('group', { name: 'Verification code input, 3 of 6 digits entered' }).click();
  await page.keyboard.type('4');
  await page
    .getByRole('group', { name: 'Verification code input, 4 of 6 digits entered' })
    .waitFor();
  assert.deepEqual(app.pageErrors, []);
});

test('a toast over the back control leaves the way back free, and takes presses on its own action', async () => {
  const { page } = app;
  await app.visit('/controls');
  await page.getByTestId('header-back').waitFor();
  // The page's time goes on only where the test lets it: no toast ends early on a slow machine.
  await page.clock.install();
  await page.clock.pauseAt(Date.now() + 60_000);
  const toast = page.getByTestId('toast');
  await page.getByRole('button', { name: 'Retry error' }).click();
  await page.clock.runFor(1000);
  await toast.getByRole('button', { name: 'Retry' }).click();
  await toast.waitFor({ state: 'detached' });

  await page.getByRole('button', { name: 'Toast error' }).click();
  await page.clock.runFor(1000);
  await page.getByTestId('header-back').click();
  await page.waitForURL((url) => url.pathname === '/');
  assert.ok(await toast.isVisible());
});
