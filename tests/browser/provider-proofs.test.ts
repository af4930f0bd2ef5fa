import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import type { Locator } from 'playwright-core';

import { idOf } from '@/local-service/ids';
import { openApp, type OpenedApp } from '@/tests/browser/harness';

const PHOTO = 'assets/app/icon.png';

let provider: OpenedApp;

before(async () => {
  provider = await openApp({ as: 'provider' });
});
after(() => provider.close());

const button = (name: string | RegExp) => provider.page.getByRole('button', { name });

async function choosePhoto(opener: Locator): Promise<void> {
  const chooser = provider.page.waitForEvent('filechooser');
  await opener.click();
  await (await chooser).setFiles(PHOTO);
  // The photo takes the button's place once it has been read.
  await opener.waitFor({ state: 'hidden' });
}

test('a customer sees a new work photo and certification, once each although their answers were lost', async () => {
  const { page } = provider;
  await provider.visit('/provider/portfolio');
  await button('Add a public work photo').click();
  await choosePhoto(button(/^Choose a work photo/));
  await page.getByPlaceholder('Caption (optional)').fill('Kitchen sink in Lahug');
  await provider.next('POST', '/api/v1/uploads', { status: 503 });
  await provider.next('POST', '/api/v1/providers/me/portfolio', { repeated: true });
  await button('Save').click();
  await button('Yes, I have consent').click();
  await page.getByText('Portfolio photo added.').waitFor();
  await page.getByText('5 photos · Visible to customers').waitFor();

  await provider.visit('/provider/certifications');
  await button('Add certification').click();
  await page.getByLabel('Certification name').fill('Plumbing NC II');
  await choosePhoto(button('Add required certification photo'));
  await provider.next('POST', '/api/v1/providers/me/certifications', { repeated: true });
  await button('Save certification').click();
  await page.getByText('Added. Dalvenora will review it.').waitFor();

  const customer = await provider.beside('customer');
  await customer.visit(`/customer/provider/${idOf('provider', 'Ramon', 'Villanueva')}`);
  await customer.page.getByText('Kitchen sink in Lahug').waitFor();
  for (const words of ['Kitchen sink in Lahug', 'Plumbing NC II'])
    assert.equal(await customer.page.getByText(words).count(), 1, words);
});

test('a clearance that was sent is being checked, whatever became of the answer', async () => {
  const { page } = provider;
  await provider.visit('/provider/documents');
  await button(/^Police clearance/).click();
  await choosePhoto(button('Choose a photo'));
  await button('Photo added. Choose another').waitFor();
  await page.getByPlaceholder('DD/MM/YYYY').fill('05/05/2099');
  await provider.next('POST', '/api/v1/providers/me/clearances', { repeated: true });
  await button('Send for checking').click();
  await page.getByText('Sent. A person will check your police clearance.').waitFor();
  await page.getByLabel('Police clearance, Being checked').waitFor();
  assert.deepEqual(provider.pageErrors, []);
});
