import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { SEEDED_ACCOUNTS } from '@/local-service/accounts';
import { auditAccessibility } from '@/tests/browser/accessibility-audit';
import { openApp, type OpenedApp } from '@/tests/browser/harness';

const SERVICES = '/api/v1/providers/me/services';
let app: OpenedApp;

before(async () => {
  app = await openApp({ as: 'provider' });
});
after(() => app.close());

const button = (name: string | RegExp) => app.page.getByRole('button', { name });
const option = (name: string) => app.page.getByRole('radio', { name });

test('what a Service Provider changes about themselves is what customers see', async () => {
  const { page } = app;
  const { world, control } = app.service;
  const provider = world.providers.find(({ userId }) => userId === SEEDED_ACCOUNTS.provider.id);
  assert(provider);

  await app.visit('/provider/public-profile');
  await button('Edit about').click();
  await page.getByLabel('Bio').fill('I come on Sundays too.');
  await page.getByLabel('Years of experience').fill('13');
  await button('Save').click();
  await page.getByText('13 years').waitFor();
  assert.deepEqual(await auditAccessibility(page), []);

  // The browser sends the same once more by itself when a connection ends without a word, as the phone does.
  await button('Edit services').click();
  await button('Add a service').click();
  await option('Painting').click();
  await option('Interior painting').click();
  await app.next('POST', SERVICES, { repeated: true });
  await button('Add').click();
  await page.getByText('Service added.').waitFor();
  await app.next('DELETE', `${SERVICES}/by-id/:id`, { repeated: true });
  await button('Remove Cooling diagnosis').click();
  await button(/^Remove$/).click();
  await page.getByText('Service removed.').waitFor();
  assert.deepEqual(await auditAccessibility(page), []);
  const added = provider.offers.filter(({ jobType }) => jobType?.name === 'Interior painting');
  assert.equal(added.length, 1);
  assert.equal(control.seen('DELETE', `${SERVICES}/:id`).length, 0);

  await app.visit('/provider/reviews');
  const reply = 'Thank you, and greetings to your mother.';
  await button(/^Reply to/)
    .first()
    .click();
  await page.getByTestId('reply-input').fill(reply);
  await app.next('POST', '/api/v1/reviews/:id/response', { lost: true });
  await button('Post reply').click();
  await page.getByText(reply, { exact: true }).waitFor();
  await page.getByText('Reply posted.').waitFor();
  assert.deepEqual(await auditAccessibility(page), []);

  const customer = await app.beside('customer');
  await customer.visit(`/customer/provider/${provider.id}`);
  for (const words of ['I come on Sundays too.', 'Interior painting', reply])
    await customer.page.getByText(words, { exact: true }).waitFor();
  await customer.page.getByText(/13 years experience/).waitFor();
  assert.equal(await customer.page.getByText('Cooling diagnosis').count(), 0);
});
