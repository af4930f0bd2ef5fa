import assert from 'node:assert/strict';
import { test } from 'node:test';

import { openApp } from './harness';

test('signing out ends on sign-in, and the back button does not bring the account back', async () => {
  const app = await openApp({ as: 'customer' });
  try {
    const { page } = app;
    await app.visit('/home');
    await page.getByText('Hi, Liza').waitFor();
    await page.getByTestId('home-profile-circle').click();
    await page.getByText('Log out', { exact: true }).click();
    const question = page.getByRole('dialog', { name: 'Log out?' });
    await question.getByRole('button', { name: 'Log out' }).click();
    await page.waitForURL('**/auth/login');

    for (let presses = 0; presses < 3; presses += 1) {
      await page.goBack();
      await page.getByText('Hi, Liza').waitFor({ state: 'detached' });
    }
    await app.visit('/home');
    await page.waitForURL('**/auth/login');
    assert.deepEqual(app.pageErrors, []);
  } finally {
    await app.close();
  }
});
