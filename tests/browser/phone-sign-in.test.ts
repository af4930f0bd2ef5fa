import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { SEEDED_ACCOUNTS, SIGN_IN_CODE, SPECIAL_CONTACTS } from '@/local-service/accounts';
import { openApp, type OpenedApp } from '@/tests/browser/harness';

let app: OpenedApp;
before(async () => {
  app = await openApp();
});
after(() => app.close());

const sees = (text: string | RegExp) => app.page.getByText(text).first().waitFor();

async function askForCode(phone: string) {
  await app.visit('/auth/login');
  await app.page.getByTestId('auth-method-tab-phone').click();
  await app.page.getByPlaceholder('9XX XXX XXXX').fill(phone.replace('+63', '0'));
  await app.page.getByRole('button', { name: 'Send code' }).click();
}

test('a lockout and a lost connection are explained', async () => {
  await askForCode(SPECIAL_CONTACTS.lockedOutPhone);
  await sees(/^Too many attempts\. Try again after /);
  await app.context.setOffline(true);
  await app.page.getByRole('button', { name: 'Send code' }).click();
  await sees('No connection. Try again.');
  await app.context.setOffline(false);
});

test('a wrong code can be corrected; signing out leaves nothing behind', async () => {
  await askForCode(SEEDED_ACCOUNTS.nameless.phone);
  await sees('Enter the 6-digit code');
  assert.equal(await app.page.title(), 'Enter the 6-digit code | Dalvenora PH');
  await app.page.keyboard.type('000000');
  await app.page.getByTestId('otp-code-error').waitFor();
  await app.page.keyboard.type(SIGN_IN_CODE);
  await app.page.waitForURL('**/home');
  assert.equal(await app.page.title(), 'Dalvenora');

  await app.visit('/auth/name');
  await app.page.getByTestId('name-step-log-out').click();
  await app.page.waitForURL('**/auth/login');
  await app.page.goBack();
  await app.page.waitForURL('**/auth/login');
  assert.deepEqual(app.pageErrors, []);
});
