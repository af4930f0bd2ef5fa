import assert from 'node:assert/strict';
import { after, describe, test } from 'node:test';

import { openApp, type AccountName, type OpenedApp } from './harness';

const open: OpenedApp[] = [];

async function openAs(account?: AccountName): Promise<OpenedApp> {
  const app = await openApp({ as: account });
  open.push(app);
  return app;
}

after(() => Promise.all(open.map((app) => app.close())));

/** Waits until the address bar shows the path, so a redirect that comes late still counts. */
const arrivesAt = (app: OpenedApp, path: string) =>
  app.page.waitForURL((url) => url.pathname === path, { timeout: 10_000 });

const tabs = (app: OpenedApp) => app.page.getByRole('tab');

describe('everyone lands on their own home', () => {
  const people = [
    { account: 'customer', home: '/home', tabNames: ['Home', 'Bookings', 'Messages', 'Wallet'] },
    { account: 'provider', home: '/dashboard', tabNames: ['Home', 'Requests', 'Jobs', 'Earnings'] },
    { account: 'staff', home: '/staff/jobs', tabNames: [] },
  ] as const;
  const othersAddresses = [
    '/customer/search',
    '/provider/settings',
    '/staff/job/j1',
    '/earnings',
    '/wallet',
  ];

  for (const { account, home, tabNames } of people) {
    test(`the ${account}, also after a reload and from the addresses of others`, async () => {
      const app = await openAs(account);
      await app.visit('/');
      await arrivesAt(app, home);
      assert.deepEqual(
        (await tabs(app).allInnerTexts()).map((text) => text.split('\n').at(-1)),
        tabNames,
      );
      await app.page.reload();
      await arrivesAt(app, home);

      const own = {
        customer: /^\/(customer|wallet)/,
        provider: /^\/(provider|earnings)/,
        staff: /^\/staff/,
      };
      for (const address of othersAddresses.filter((path) => !own[account].test(path))) {
        await app.visit(address);
        await arrivesAt(app, home);
      }
      assert.deepEqual(app.pageErrors, []);
    });
  }

  test('a visitor is asked to sign in', async () => {
    const app = await openAs();
    for (const address of ['/', '/onboarding', '/home', '/provider/settings', '/support']) {
      await app.visit(address);
      await arrivesAt(app, '/auth/login');
    }
  });
});

test('a link into the app keeps the tabs at hand, and back leads to the tab before', async () => {
  const app = await openAs('customer');
  await app.visit('/customer/chat/c1');
  const messages = tabs(app).filter({ hasText: 'Messages' });
  assert.equal(await messages.getAttribute('aria-selected'), 'true');

  await tabs(app).filter({ hasText: 'Home' }).click();
  await arrivesAt(app, '/home');
  await app.page.getByTestId('pushed-shell-tabs').waitFor({ state: 'detached' });

  await tabs(app).filter({ hasText: 'Wallet' }).click();
  await arrivesAt(app, '/wallet');
  await app.page.goBack();
  await arrivesAt(app, '/home');
});

test('an address that leads nowhere leaves a way home', async () => {
  const app = await openAs('provider');
  await app.visit('/no/such/page');
  await app.page.getByTestId('not-found-screen').waitFor();
  await app.page.getByRole('button', { name: 'Go to home' }).click();
  await arrivesAt(app, '/dashboard');
});

test('the boot screen stands until the settings have come', async () => {
  const app = await openAs('customer');
  await app.next('GET', '/api/v1/config', { delayMs: 1500 });
  await app.page.goto(app.url, { waitUntil: 'domcontentloaded' });
  await app.page.getByTestId('boot-screen').waitFor();
  await arrivesAt(app, '/home');
});
