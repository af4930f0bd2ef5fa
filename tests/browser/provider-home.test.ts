import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { SEEDED_ACCOUNTS } from '@/local-service/accounts';
import { seedOpenRequests } from '@/local-service/open-requests';
import { auditAccessibility } from '@/tests/browser/accessibility-audit';
import { openApp, PHONE, type OpenedApp } from '@/tests/browser/harness';
import { readChange } from '@/tests/browser/steps';
import { until } from '@/tests/support/until';

const { id: providerId } = SEEDED_ACCOUNTS.provider;
let app: OpenedApp;

before(async () => {
  app = await openApp({ as: 'provider', settings: { requestFirstBooking: false } });
});
after(() => app.close());

const button = (name: string | RegExp) => app.page.getByRole('button', { name });

test('Home shows a request as it comes in, and the switch keeps others away', async () => {
  const { world } = app.service;
  await app.visit('/dashboard');
  await app.page.getByText('No new requests right now.').waitFor();
  await button(/^Split type cleaning, Tomorrow, Morning/).waitFor();
  assert.deepEqual(await auditAccessibility(app.page), []);

  seedOpenRequests(world, 1);
  world.emit(providerId, 'new:job_request', {});
  await button(/^Aircon repair, new, Budget ₱1,500.00 to ₱2,500.00/).waitFor();

  await app.page.getByRole('switch', { name: 'Available for requests' }).click();
  await app.page.getByText('New request alerts off').waitFor();
  await app.page.reload();
  await app.page.getByText('New request alerts off').waitFor();
  assert.equal(world.providers.find(({ userId }) => userId === providerId)?.isAvailable, false);
  await app.page.getByRole('switch', { name: 'Available for requests' }).click();
  await app.page.getByText('Alerts only while the app is open').waitFor();
});

test('the name of the app has room on a small phone', async () => {
  const { page } = app;
  await page.setViewportSize({ width: 360, height: 640 });
  await app.visit('/dashboard');
  const isCut = (name: Element) => name.scrollWidth > name.clientWidth;
  assert.equal(await page.getByTestId('dashboard-wordmark').evaluate(isCut), false);
  await page.setViewportSize(PHONE);
});

test('an offered job is taken once, though the answer is lost', async () => {
  const { world, control } = app.service;
  await app.visit('/dashboard');
  await button(/^Split type cleaning, Tomorrow, Morning/).waitFor();
  const job = [...world.bookings.values()].find(
    ({ providerUserId }) => providerUserId === providerId,
  );
  assert(job);
  await until(() => world.isOnline(providerId));
  // Nobody has it any more, so the service looks for somebody.
  Object.assign(job, { providerId: null, providerUserId: null });

  await app.page.getByText('New job offer').waitFor();
  await app.page.getByText('₱1,056.00').waitFor();
  await app.next('POST', '/api/v1/bookings/offers/:id/accept', { lost: true });
  await readChange(app.page);
  await button('Accept job').click();
  await app.page.waitForURL(`**/provider/job/${job.id}`);
  assert.equal(job.providerUserId, providerId);
  assert.equal(control.seen('POST', '/api/v1/bookings/offers/:id/accept').length, 1);
  assert.deepEqual(app.pageErrors, []);
});
