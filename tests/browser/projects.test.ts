import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import { openApp, type OpenedApp } from '@/tests/browser/harness';

const PROJECTS = '/api/v1/projects';

let app: OpenedApp;

before(async () => {
  app = await openApp({ as: 'customer' });
});
after(() => app.close());

const button = (name: string) => app.page.getByRole('button', { name, exact: true });
const fill = (label: string, text: string) =>
  app.page.getByLabel(label, { exact: true }).fill(text);

test('a project is planned with milestones, choices and an image, each once although answers are lost', async () => {
  const { page, next } = app;
  await app.visit('/customer/projects');
  await button('Create a new project').click();
  await fill('Project title', 'Second floor');
  await fill('Estimated total budget', '150000');
  await next('POST', PROJECTS, { lost: true });
  await button('Create project').click();
  await page.getByText('Project created. Add your milestones next.').waitFor();

  await button('Show add milestone form').click();
  await fill('Milestone title', 'Stairs');
  await fill('Milestone planning target date', '1/3/2027');
  await next('POST', `${PROJECTS}/:id/milestones`, { lost: true });
  await button('Add project milestone').click();
  await page.getByText('Pending · by Mar 1, 2027').waitFor();
  await next('PATCH', `${PROJECTS}/milestones/:id`, { lost: true });
  await button('Mark Stairs in progress').click();
  await button('Mark Stairs complete').click();
  await page.getByText('1/1 done').waitFor();

  await button('Show add choice form').click();
  await fill('Choice category', 'Floor');
  await fill('Choice label', 'Material');
  await fill('Choice value', 'Narra');
  await next('POST', `${PROJECTS}/:id/selections`, { lost: true });
  await button('Add project choice').click();
  await page.getByText('Floor · Material').waitFor();

  await button('Show attach planning image form').click();
  await fill('Planning image label', 'Stairs from the side');
  const chooser = page.waitForEvent('filechooser');
  await button('Choose planning image').click();
  await (await chooser).setFiles('assets/app/icon.png');
  await next('POST', `${PROJECTS}/:id/documents/upload`, { lost: true });
  await button('Attach private planning image').click();
  await page.getByText('Private planning image attached.').waitFor();

  await page.reload();
  for (const words of ['Stairs', 'Floor · Material', 'Stairs from the side']) {
    await page.getByText(words, { exact: true }).first().waitFor();
    assert.equal(await page.getByText(words, { exact: true }).count(), 1, words);
  }
  const opened = page.waitForEvent('popup');
  await page.getByRole('link', { name: 'Open project document Stairs from the side' }).click();
  await (await opened).close();

  await button('Go back from project').click();
  await button('Open project Second floor').waitFor();
  assert.equal(await button('Open project Second floor').count(), 1);
  assert.deepEqual(app.pageErrors, []);
});
