import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { SEEDED_ACCOUNTS } from '@/local-service/accounts';
import { idOf } from '@/local-service/ids';
import { openApp, type OpenedApp } from '@/tests/browser/harness';
import { photographWork, press as pressOn } from '@/tests/browser/steps';

const ID = idOf('booking', 'aircon');

let staff: OpenedApp;

before(async () => {
  staff = await openApp({ as: 'staff', permissions: ['geolocation'] });
  await staff.context.setGeolocation({ latitude: 10.32, longitude: 123.9 });
});
after(() => staff.close());

test('a team member is given a job and does it to the end', async () => {
  const { page } = staff;
  const press = (name: string | RegExp) => pressOn(page, name);
  const stands = (words: string) => page.getByLabel(`Status: ${words}`).last().waitFor();

  const provider = await staff.beside('provider');
  await provider.visit(`/provider/job/${ID}`);
  await provider.page.getByRole('button', { name: /^Done by/ }).click();
  await provider.page.getByRole('radio', { name: 'Joel Bautista' }).click();
  await provider.page.getByRole('button', { name: 'Done by, Joel Bautista' }).waitFor();

  await staff.visit('/staff/jobs');
  await press(/^Open .* job for Liza Ramos/);
  for (const [step, next] of [
    ['On my way', 'On the way'],
    ["I've arrived", 'Arrived'],
    ['Start job', 'Working'],
  ] as const) {
    await press(step);
    await press('Yes');
    await stands(next);
  }

  await press('Finish job');
  await photographWork(page);
  // It leads to "My jobs".
  staff.service.world.notify(SEEDED_ACCOUNTS.staff.id, 'team_job_assigned', 'More to do', '');
  await page.getByTestId('in-app-notice').getByRole('button', { name: 'More to do' }).click();
  await press('Keep editing');
  await page.getByRole('button', { name: 'Retake photo 2 of 4' }).waitFor();
  await press('Send to customer');
  await page.waitForURL(`**/staff/job/${ID}`);
  await stands('Waiting for the customer');
  await pressOn(page, 'Back', true);
  await page.getByLabel('Customer review, 1').waitFor();
  assert.deepEqual(staff.pageErrors, []);
});

test('a customer joins a team and leaves it, and is led along though the answers are lost', async () => {
  const customer = await staff.beside('customer');
  const press = (name: string | RegExp) => pressOn(customer.page, name);
  await customer.visit('/staff/invites');
  await staff.next('POST', '/api/v1/staff/accept/:id', { lost: true });
  await press(/^Accept/);
  await press('Join');
  await customer.page.waitForURL('**/staff/jobs');
  await customer.page.getByText('Waiting for back office approval').waitFor();

  await staff.next('POST', '/api/v1/staff/my-teams/:id/leave', { lost: true });
  await press(/^Leave/);
  await press('Leave team');
  await customer.page.waitForURL('**/home');
});
