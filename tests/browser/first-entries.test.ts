import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { wordOtherwise } from '@/tests/browser/worded-otherwise';
import { openApp, type OpenedApp, type Phone } from '@/tests/browser/harness';
import { press } from '@/tests/browser/steps';

let app: OpenedApp;
let provider: Phone;

before(async () => {
  app = await openApp({ as: 'customer' });
  provider = await app.beside('provider');
  const { addresses, projects, memberships } = app.service.world;
  for (const list of [addresses, projects, memberships]) list.length = 0;
  for (const phone of [app, provider]) await wordOtherwise(phone);
});
after(() => app.close());

test('a list that the service leaves out while it is empty takes its first entry', async () => {
  const { page, service } = app;
  await app.visit('/customer/addresses');
  await press(page, 'Add address');
  await page.getByLabel('Full address').fill('12 Gorordo Avenue');
  await page.getByLabel('Barangay').fill('Kamputhaw');
  await page.getByLabel('City or municipality').fill('Cebu City');
  await page.getByLabel('Province').fill('Cebu');
  await press(page, 'Save address');
  await page.getByText(/12 Gorordo Avenue/).waitFor();

  await app.visit('/customer/projects');
  await press(page, 'Create a new project');
  await page.getByLabel('Project title').fill('Second floor');
  await press(page, 'Create project', true);
  await page.getByText('Project created. Add your milestones next.').waitFor();

  const other = provider.page;
  await provider.visit('/provider/availability');
  await press(other, 'Add', true);
  await other.getByPlaceholder('DD/MM/YYYY').fill('15012040');
  await press(other, 'Save', true);
  await other.getByText('Saved.').waitFor();

  await provider.visit('/provider/team');
  await other.getByLabel('Team member phone number').fill('+639171112222');
  await press(other, 'Send team invitation');
  await other.getByText('Invite sent.').waitFor();

  const { addresses, projects, memberships } = service.world;
  assert.deepEqual(
    [addresses, projects, memberships].map((list) => list.length),
    [1, 1, 1],
  );
  assert.deepEqual(app.pageErrors, []);
});
