/** The floating "Feedback" button lies over every screen, and nothing that somebody needs lies under it. */
import assert from 'node:assert/strict';
import { after, before, test } from 'node:test';

import type { Page } from 'playwright-core';

import { openApp, type OpenedApp } from '@/tests/browser/harness';

let app: OpenedApp;

before(async () => {
  app = await openApp({ as: 'customer', viewport: { width: 320, height: 568 }, fontScale: 1.3 });
});
after(() => app?.close());

const BUTTON = 'tester-feedback-button';

/** The controls and words that the button covers once the screen is scrolled to its end. */
const covered = (page: Page) =>
  page.evaluate(async (testId) => {
    for (const element of document.querySelectorAll('*')) element.scrollTop = element.scrollHeight;
    await new Promise((resolve) => setTimeout(resolve, 300));
    const button = document.querySelector(`[data-testid="${testId}"]`)!;
    const { left, right, top, bottom } = button.getBoundingClientRect();
    const found = new Set<string>();
    for (let x = left + 2; x < right; x += 8)
      for (let y = top + 2; y < bottom; y += 8)
        for (const element of document.elementsFromPoint(x, y)) {
          if (button.contains(element) || element.contains(button)) continue;
          const control = element.closest(
            'a, button, input, textarea, [role="button"], [role="tab"]',
          );
          const words = [...element.childNodes].some((node) => node.nodeType === Node.TEXT_NODE);
          if (control || words) found.add((control ?? element).outerHTML.slice(0, 200));
        }
    return [...found];
  }, BUTTON);

test('nothing lies under it, on a small phone with large texts', async () => {
  const customer = [
    '/home',
    '/bookings',
    '/messages',
    '/wallet',
    '/customer/address-picker',
    '/legal',
  ];
  const provider = ['/jobs', '/provider/withdraw'];
  for (const [phone, addresses] of [
    [app, customer],
    [await app.beside('provider'), provider],
  ] as const)
    for (const address of addresses) {
      await phone.visit(address);
      await phone.page.getByTestId(BUTTON).waitFor();
      await phone.page.waitForLoadState('networkidle');
      assert.deepEqual(await covered(phone.page), [], address);
    }
});

test('it can be moved out of the way without being pressed, and stays there on the next screen', async () => {
  const isAllowed = app.page.waitForResponse((answer) => answer.url().endsWith('/voice/status'));
  await app.visit('/home');
  // From here on a press opens a sheet.
  await isAllowed;
  const button = app.page.getByTestId(BUTTON);
  const place = async () => {
    const { x, y } = (await button.boundingBox())!;
    return [Math.round(x), Math.round(y)] as const;
  };
  const [x, y] = await place();
  const drag = async (right: number, down: number) => {
    const [fromX, fromY] = await place();
    await app.page.mouse.move(fromX + 20, fromY + 20);
    await app.page.mouse.down();
    await app.page.mouse.move(fromX + 20 + Math.sign(right) * 10, fromY + 20);
    await app.page.mouse.move(fromX + 20 + right, fromY + 20 + down, { steps: 5 });
    await app.page.mouse.up();
  };

  await drag(100, -300);
  const [movedX, movedY] = await place();
  assert.ok(movedX > x + 80 && movedY < y - 280, `moved to ${movedX}, ${movedY}`);
  assert.notDeepEqual(await covered(app.page), [], 'it lies over the screen now');
  await app.page.getByRole('tab', { name: 'Bookings' }).click();
  await app.page.waitForURL('**/bookings');
  assert.deepEqual(await place(), [movedX, movedY]);
  await drag(-300, 600);
  assert.deepEqual(await place(), [x, y]);

  assert.equal(await app.page.getByText('Send feedback', { exact: true }).count(), 0);
  await button.click();
  await app.page.getByText('Send feedback', { exact: true }).waitFor();
});
