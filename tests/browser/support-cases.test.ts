import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { idOf } from '@/local-service/ids';
import { openApp, type OpenedApp } from '@/tests/browser/harness';

const CASE = idOf('support case', 'payment');
const REPLIES = '/api/v1/support-tickets/:id/messages';
let app: OpenedApp;

before(async () => {
  app = await openApp({ as: 'customer' });
});
after(() => app.close());

const press = (name: string) => app.page.getByRole('button', { name, exact: true }).click();

const staff = (act: object) =>
  fetch(`${app.service.url}/control/support`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ ticketId: CASE, ...act }),
  });

test('a customer and the support team write over a bad connection: each reply once, read marks, an end, and a new start', async () => {
  const { page } = app;
  await app.visit('/messages');
  await page.getByTestId('messages-support-unread-dot').waitFor();
  await page.getByTestId('messages-support-row').click();
  await page.getByRole('button', { name: /new reply/ }).click();
  await page.getByText('13 digits').waitFor();

  const known = app.service.world.supportCases.get(CASE);
  assert.ok(known);
  const count = known.messages.length;
  const write = async (words: string) => {
    await page.getByRole('textbox', { name: 'Message' }).fill(words);
    await press('Send message');
    await page
      .getByTestId(/^support-message-/)
      .filter({ hasText: words })
      .waitFor();
  };
  await app.next('POST', REPLIES, { lost: true });
  await write('It is 9012345678901.');
  await app.next('POST', REPLIES, { repeated: true });
  await write('The cleaning is tomorrow.');
  assert.equal(known.messages.length, count + 2);

  await staff({ message: 'Your booking is paid.' });
  await page.getByText('Your booking is paid.').last().waitFor();
  await page.getByRole('textbox', { name: 'Message' }).fill('And the receipt?');
  await staff({ status: 'closed', reopenMs: 0 });
  await press('New request');
  await page.waitForURL(/\/support\/chat\?.*And(%20|\+)the(%20|\+)receipt/);

  await app.visit('/messages');
  await page.getByText('Villanueva Cooling').first().waitFor();
  assert.equal(await page.getByTestId('messages-support-unread-dot').count(), 0);
  assert.deepEqual(app.pageErrors, []);
});
