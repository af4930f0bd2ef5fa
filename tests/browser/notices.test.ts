import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { SEEDED_ACCOUNTS } from '@/local-service/accounts';
import { idOf } from '@/local-service/ids';
import { auditAccessibility } from '@/tests/browser/accessibility-audit';
import { openApp, type OpenedApp } from '@/tests/browser/harness';

let app: OpenedApp;
const { id: customer } = SEEDED_ACCOUNTS.customer;
const PREFERENCES = '/api/v1/notifications/preferences';

before(async () => {
  app = await openApp({ as: 'customer', permissions: ['geolocation'] });
  await app.context.setGeolocation({ latitude: 10.3157, longitude: 123.8854, accuracy: 12 });
});
after(() => app.close());

const button = (name: string | RegExp) => app.page.getByRole('button', { name });
const audit = async () => assert.deepEqual(await auditAccessibility(app.page), []);

test(
  'a notice is read and opens its place, and earlier ones come after it',
  { timeout: 60_000 },
  async () => {
    await app.visit('/customer/notifications');
    await audit();
    const notice = app.page.getByTestId(`notification-${idOf('notice', customer, '0')}`);
    await button('Notifications, 3 new').waitFor();
    await notice.click();
    await app.page.waitForURL(`**/customer/booking/${idOf('booking', 'aircon')}`);
    await app.page.goBack();
    await button('Notifications, 2 new').filter({ visible: true }).waitFor();

    // Three pages. The button stands below the rows of each, and moves while they are drawn.
    const more = button('Load earlier notifications');
    const pages = new Set<string | null>();
    app.page.on('response', (one) => pages.add(new URL(one.url()).searchParams.get('page')));
    await app.page.mouse.move(200, 400);
    while (!pages.has('3')) {
      if (await more.isVisible()) await more.click({ timeout: 1000 }).catch(() => undefined);
      else await app.page.mouse.wheel(0, 4000);
      await app.page.waitForTimeout(50);
    }
    await more.waitFor({ state: 'detached' });
  },
);

test('preferences survive quick presses and a failing service', async () => {
  await app.visit('/customer/notification-settings');
  await audit();
  const names = ['Messages', 'Booking updates', 'System notices'];
  const switchOf = (name: string) => app.page.getByRole('switch', { name: `${name} alerts` });
  const areOn = () => Promise.all(names.map((name) => switchOf(name).isChecked()));
  await app.next('PUT', PREFERENCES, { delayMs: 3000 });
  await app.next('PUT', PREFERENCES, { status: 500 });
  for (const name of names) await switchOf(name).click();
  assert.deepEqual(await areOn(), [false, false, false]);
  await app.page.getByText("Couldn't save. Try again.").waitFor();
  while (app.service.world.preferences.get(customer)?.system !== false)
    await app.page.waitForTimeout(20);
  // The one that failed has gone back alone, and so it stands when the app is started again.
  assert.deepEqual(await areOn(), [false, true, false]);
  await app.visit('/customer/notification-settings');
  assert.deepEqual(await areOn(), [false, true, false]);
});

test('an address is added with a pin', async () => {
  await app.visit('/customer/addresses');
  await audit();
  await button('Add address').click();
  await audit();
  await app.page.getByTestId('address-full').fill('7 Juana Osmeña Street');
  await app.page.getByTestId('address-barangay').fill('Camputhaw');
  await button('Use current location for saved address').click();
  await app.page.getByText('Pin saved in Metro Cebu, about 12 m.').waitFor();
  await button('Save address').click();
  await button(/^Home, 7 Juana Osmeña Street, Camputhaw, Cebu City, Cebu$/).waitFor();
  const saved = app.service.world.addresses.at(-1);
  assert.deepEqual([saved?.latitude, saved?.longitude], [10.3157, 123.8854]);
  assert.deepEqual(app.pageErrors, []);
});
