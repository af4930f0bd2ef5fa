/**
 * Runs the built app in a real browser, at the size of a phone, against a local service of its own.
 *
 *   const app = await openApp({ as: 'customer' });      // or signed out
 *   await app.visit('/home');
 *   await app.page.getByRole('button', { name: 'Search' }).click();
 *   await app.next('POST', '/api/v1/bookings/job-request', { lost: true });
 *   await app.close();
 *
 * `npm test` builds the app first; alone: `node --import tsx --test tests/browser/<name>.test.ts`, which takes the
 * build in dist/web, or the folder named by APP_DIST, and makes one where there is none.
 */
import { existsSync } from 'node:fs';
import path from 'node:path';

import { chromium, type Browser, type BrowserContext, type Page } from 'playwright-core';

import { SEEDED_ACCOUNTS } from '@/local-service/accounts';
import { startLocalService } from '@/local-service/server';
import { buildWeb } from '@/scripts/lib/build-web.mjs';
import { findChromium } from '@/scripts/lib/chromium.mjs';
import { serveWeb } from '@/scripts/lib/serve-web.mjs';

export const PHONE = { width: 390, height: 844 };

/** For whatever a test waits for: a busy machine takes its time, and a test goes on as soon as it is there. */
const LONGEST_WAIT_MS = 60_000;

const BUILD = path.resolve(process.env.APP_DIST ?? 'dist/web');

export type AccountName = keyof typeof SEEDED_ACCOUNTS;

type ServiceSettings = NonNullable<Parameters<typeof startLocalService>[0]>['settings'];

export type OpenOptions = {
  /** The folder of another build: one of pages that the app doesn't have. */
  build?: string;
  as?: AccountName;
  viewport?: { width: number; height: number };
  fontScale?: number;
  settings?: ServiceSettings;
  timezone?: string;
  /** Further command-line switches of the browser, as for its fake camera and microphone. */
  browserArgs?: string[];
  permissions?: string[];
};

export type Phone = {
  page: Page;
  context: BrowserContext;
  visit: (address: string) => Promise<void>;
};

export type OpenedApp = Phone & {
  /** Somebody else's phone, on the same service. */
  beside: (as?: AccountName) => Promise<Phone>;
  service: Awaited<ReturnType<typeof startLocalService>>;
  url: string;
  /** What happens to the next request of this kind: a refusal, a delay, or carried out but never answered. */
  next: (
    method: string,
    path: string,
    answer: Record<string, unknown>,
    times?: number,
  ) => Promise<void>;
  /** What went wrong in the pages so far: uncaught errors. */
  pageErrors: string[];
  close: () => Promise<void>;
};

async function launchBrowser(args: string[] = []): Promise<Browser> {
  const executablePath = findChromium();
  if (!executablePath)
    throw new Error(
      'No Chromium found: install it (Debian: apt-get install chromium) or set CHROMIUM_PATH.',
    );
  return chromium.launch({
    executablePath,
    args: ['--disable-quic', '--disable-background-networking', ...args],
  });
}

export async function openApp(options: OpenOptions = {}): Promise<OpenedApp> {
  const { build = BUILD } = options;
  if (!existsSync(path.join(build, 'index.html'))) await buildWeb({ out: build });
  const service = await startLocalService({ settings: options.settings });
  const web = await serveWeb({ dir: build, serviceUrl: service.url, fontScale: options.fontScale });
  const browser = await launchBrowser(options.browserArgs);
  const pageErrors: string[] = [];
  const openPhone = async (as?: AccountName) => {
    const context = await browser.newContext({
      viewport: options.viewport ?? PHONE,
      hasTouch: true,
      isMobile: true,
      deviceScaleFactor: 2,
      locale: 'en-PH',
      timezoneId: options.timezone ?? 'Asia/Manila',
      permissions: options.permissions,
    });
    context.setDefaultTimeout(LONGEST_WAIT_MS);
    if (options.fontScale) await context.addInitScript(enlargeTexts, options.fontScale);
    if (as) await storeSession(context, service.url, as);
    const page = await context.newPage();
    page.on('pageerror', (error) => pageErrors.push(String(error)));
    const visit = async (address: string) => {
      await page.goto(web.url + address, { waitUntil: 'domcontentloaded' });
      await page.getByTestId('boot-screen').waitFor({ state: 'detached' });
    };
    return { context, page, visit };
  };
  return {
    ...(await openPhone(options.as)),
    beside: openPhone,
    service,
    url: web.url,
    pageErrors,
    next: async (method, requestPath, answer, times = 1) => {
      const told = await fetch(`${service.url}/control/next`, {
        method: 'POST',
        headers: { 'Content-Type': 'application/json' },
        body: JSON.stringify({ method, path: requestPath, answer, times }),
      });
      if (!told.ok) throw new Error(`The local service refused the instruction: ${told.status}`);
    },
    close: async () => {
      await browser.close();
      await web.close();
      await service.close();
    },
  };
}

/** Runs in the page: a browser doesn't enlarge the app's texts by the phone's setting, so its styles are. */
function enlargeTexts(scale: number): void {
  const insertRule = CSSStyleSheet.prototype.insertRule;
  CSSStyleSheet.prototype.insertRule = function (rule, index) {
    const enlarged = rule.replace(
      /(font-size|line-height):\s*([\d.]+)px/g,
      (_, property: string, size: string) => `${property}:${Number(size) * scale}px`,
    );
    return insertRule.call(this, enlarged, index);
  };
  // The same for sizes that an element carries itself, each time that they are set anew.
  const done = new WeakMap<HTMLElement, string>();
  new MutationObserver(() => {
    for (const element of document.querySelectorAll<HTMLElement>('[style*="font-size"]')) {
      const { style } = element;
      if (done.get(element) === style.fontSize) continue;
      if (getComputedStyle(element).fontFamily.includes('ExtraBold')) continue; // the brand's name stays as it is
      style.fontSize = `${parseFloat(style.fontSize) * scale}px`;
      if (style.lineHeight) style.lineHeight = `${parseFloat(style.lineHeight) * scale}px`;
      done.set(element, style.fontSize);
    }
  }).observe(document, { subtree: true, childList: true, attributeFilter: ['style'] });
}

type StoredSession = { accessToken: string; refreshToken: string; user: string };

/** Signs in with the service. The session comes as the app stores it. */
export async function signInAs(serviceUrl: string, name: AccountName): Promise<StoredSession> {
  const account = SEEDED_ACCOUNTS[name];
  const answer = await fetch(`${serviceUrl}/api/v1/auth/password/sign-in`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ identifier: account.phone, password: account.password }),
  });
  if (!answer.ok) throw new Error(`The account "${name}" could not sign in: ${answer.status}`);
  const { data } = (await answer.json()) as {
    data: { accessToken: string; refreshToken: string; user: object };
  };
  const { accessToken, refreshToken, user } = data;
  return { accessToken, refreshToken, user: JSON.stringify(user) };
}

/** Leaves a session where the browser build keeps it. */
async function storeSession(
  context: BrowserContext,
  serviceUrl: string,
  name: AccountName,
): Promise<void> {
  const session = Object.entries(await signInAs(serviceUrl, name));
  const stored = {
    ...Object.fromEntries(session.map(([key, value]) => [`dalvenora-auth-secure/${key}`, value])),
    // Without its key the store counts as left over from an earlier install and is emptied.
    'keychain/dalvenora.store-key': 'browser-test',
  };
  await context.addInitScript((items) => {
    if (location.protocol === 'about:') return; // an empty page has no storage
    if (localStorage.getItem('browser-test.signed-in')) return; // a sign-out must last
    localStorage.setItem('browser-test.signed-in', 'once');
    for (const [key, value] of Object.entries(items)) localStorage.setItem(key, value);
  }, stored);
}
