import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { openApp, type OpenedApp } from '@/tests/browser/harness';
import { until } from '@/tests/support/until';

const ACCOUNTS = '/api/v1/wallet/payout-destinations';

let app: OpenedApp;

before(async () => {
  const settings = { payoutSafety: true, payoutHoldMs: 10_000 };
  app = await openApp({ as: 'provider', settings });
});
after(() => app.close());

const button = (name: string) => app.page.getByRole('button', { name, exact: true }).last();
const shows = (testID: string) => app.page.getByTestId(testID).waitFor();
const books = () => [...app.service.world.payoutAccounts.values()][0];

async function addAccount(number: string): Promise<void> {
  await app.visit('/provider/payout-account-add');
  await app.page.getByTestId('payout-add-account-name').fill('Ramon Villanueva');
  await app.page.getByTestId('payout-add-account-number').fill(number);
  await button('Continue').click();
  await shows('payout-add-code');
  await app.page.getByLabel('Enter 6-digit code').fill('123456');
  await button('Confirm').click();
  await shows('payout-add-saved');
}

test('an account whose answers are lost or doubled is added once, and paid after its hold', async () => {
  await app.next('POST', ACCOUNTS, { repeated: true });
  await app.next('POST', `${ACCOUNTS}/:id/verify`, { lost: true });
  await addAccount('0917 123 4567');
  await app.visit('/provider/payout-settings');
  await shows('payout-open-change');
  await until(() => books()?.active !== null);
  await app.visit('/provider/payout-settings');
  await shows('payout-active-account');
  assert.equal(books()?.active?.accountNumber, '09171234567');
  assert.deepEqual(books()?.history, []);
});

test('whoever finds an account that they didn’t add stops all payouts', async () => {
  app.service.world.settings.payoutHoldMs = 60_000;
  await addAccount('0999 999 9999');
  await button('Done').click();
  await button("This wasn't me").click();
  await app.next('POST', '/api/v1/wallet/payouts/lock', { lost: true });
  await button('Yes, stop payouts').click();
  await shows('payout-lock-done');
  assert.equal(books()?.openChange, null);
  await app.visit('/provider/withdraw');
  await shows('withdraw-locked');
  assert.deepEqual(app.pageErrors, []);
});
