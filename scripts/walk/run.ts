// Opens every address of the app as each kind of user, with nothing behind it, and presses every control there. Tells of
// errors, empty or missing pages, screens without a way back, presses that do nothing, and screens that no press leads to.
//
//   node --import tsx scripts/walk/run.ts
//     --as customer       only one of them: visitor, customer, provider, staff, both
//     --only '^/customer' only addresses that match, "(made)" being those that need a world of their own; then screens that
//                         nothing leads to aren't looked for
//     --cold              starts the app anew for every address
//     --at-once 4         --no-presses        --list (tells where each press and each way back led)
//     --dist FOLDER       an existing browser build, not built anew
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { parseArgs } from 'node:util';

import type { Page, Request } from 'playwright-core';

import { buildWeb } from '@/scripts/lib/build-web.mjs';
import {
  BEHIND_A_FORM,
  beginningOf,
  type Door,
  doorsOf,
  HOMES,
  OPENED_BY_LINK,
  startAnew,
  type Walker,
} from '@/scripts/walk/addresses';
import { countOpened, READ, type Screen } from '@/scripts/walk/screen';
import { openApp, type OpenedApp } from '@/tests/browser/harness';
import { APP_ROUTES, routeOf } from '@/tests/support/app-routes';

const { values } = parseArgs({
  options: {
    as: { type: 'string' },
    only: { type: 'string', default: '' },
    'at-once': { type: 'string', default: '4' },
    cold: { type: 'boolean', default: false },
    'no-presses': { type: 'boolean', default: false },
    list: { type: 'boolean', default: false },
    dist: { type: 'string' },
  },
});

const LONGEST_LOAD_MS = 10_000;
const PRESS_MS = 5000;
const QUIET_MS = 200;
/** As often the same has to be read: a busy machine draws late. */
const SAME_READS = 3;
const BACK = /^button (Go back|Back|Close|Go to|Not now|End call)/;
/** A browser asks before it phones or writes a mail, and takes no other press meanwhile. */
const LEAVES_BROWSER = /^Call 911|@/;
/** Without a word typed or a filter chosen, these have nothing to do. */
const NEEDS_INPUT = /^(Search addresses|Search active service areas|Reset filters)$/;
/** Real waiting times, but nobody else does anything meanwhile. */
const SETTINGS = {
  firstQuoteDelayMs: 0,
  secondQuoteDelayMs: 0,
  jobStepMs: 3_600_000,
  openRequests: 4,
  disputes: true,
  workedWeeks: true,
  voiceFeedback: false,
};

const read = (page: Page) => page.evaluate(READ) as Promise<Screen>;

interface Findings {
  problems: Set<string>;
  /** From each route to those that its controls have opened. */
  ways: Map<string, Set<string>>;
  pressed: Set<string>;
}

class Walk {
  private phone!: Awaited<ReturnType<OpenedApp['beside']>>;
  private door = '';
  private address = '';
  private effects = 0;
  private readonly waitingFor = new Set<Request>();

  constructor(
    private readonly app: OpenedApp,
    private readonly walker: Walker,
    private readonly findings: Findings,
  ) {}

  tell(problem: string): void {
    const words = `${this.door}: ${problem}`;
    if (values.list && !this.findings.problems.has(words)) console.log(`! ${words}`);
    this.findings.problems.add(words);
  }

  /** A new phone in a new world. */
  private async begin(door: Door): Promise<Screen> {
    await this.phone?.context.close();
    await startAnew(this.app);
    this.address = typeof door === 'function' ? await door(this.app) : beginningOf(door);
    this.phone = await this.app.beside(this.walker === 'visitor' ? undefined : this.walker);
    const { context, page } = this.phone;
    const count = () => (this.effects += 1);
    await context.addInitScript(countOpened);
    this.waitingFor.clear();
    page.on('request', (request) => {
      count();
      // Nobody waits for maps and other outside pages, nor for a socket.
      if (request.url().startsWith(`${this.app.service.url}/api/`)) this.waitingFor.add(request);
    });
    page.on('requestfinished', (request) => this.waitingFor.delete(request));
    page.on('requestfailed', (request) => this.waitingFor.delete(request));
    page.on('filechooser', count);
    page.on('pageerror', (error) => this.tell(`error: ${error}`));
    page.on('console', (message) => {
      const text = message.text();
      if (message.type() === 'error' && !text.startsWith('Failed to load resource'))
        this.tell(`console: ${text.slice(0, 300)}`);
    });
    page.on('response', async (answer) => {
      if (answer.status() === 404 && /isn't part of/.test(await answer.text().catch(() => '')))
        this.tell(`the local service doesn't know ${new URL(answer.url()).pathname}`);
    });
    return this.open();
  }

  /** Goes on with the same phone where that makes no difference: a start of the app costs ten times as much. */
  private async enter(door: Door): Promise<Screen> {
    if (!this.phone || typeof door === 'function' || values.cold) return this.begin(door);
    this.address = beginningOf(door);
    const screen = await this.openAgain();
    return screen.path === this.asked ? screen : this.begin(door);
  }

  private get asked(): string {
    return this.address.split('?')[0] ?? '';
  }

  /** The screen, once it has stopped changing. */
  private async settled(): Promise<Screen> {
    const { page } = this.phone;
    const until = Date.now() + LONGEST_LOAD_MS;
    let before: Screen | null = null;
    for (let same = 0; ;) {
      const now = await read(page).catch(() => null); // a new document has just begun
      const isReady = now?.text && !now.isLoading && this.waitingFor.size === 0;
      same = isReady && now.state === before?.state ? same + 1 : 0;
      if (now && (same === SAME_READS || Date.now() > until)) return now;
      before = now;
      await page.waitForTimeout(QUIET_MS);
    }
  }

  private async open(): Promise<Screen> {
    await this.phone.visit(this.address);
    return this.settled();
  }

  /** The same without a new start of the app. The missing page in between closes whatever was open. */
  private async openAgain(): Promise<Screen> {
    const { page } = this.phone;
    const goTo = (address: string) =>
      page.evaluate((to) => {
        history.replaceState(null, '', to);
        dispatchEvent(new PopStateEvent('popstate'));
      }, address);
    await goTo('/no/such/page');
    await page.getByTestId('not-found-screen').waitFor();
    await goTo(this.address);
    return this.settled();
  }

  private judge(screen: Screen, from = ''): void {
    if (screen.isMissing) this.tell(`${from}missing page ${screen.path}`);
    else if (screen.text.length < 20) this.tell(`${from}empty screen ${screen.path}`);
    else if (screen.isLoading) this.tell(`${from}never ready: ${screen.path}`);
    else if (
      !screen.hasTabs &&
      screen.path !== HOMES[this.walker] &&
      !screen.controls.some(({ kind }) => BACK.test(kind))
    )
      this.tell(`${from}no way back from ${screen.path}`);
  }

  /** Presses it, and gives what is there afterwards, or null where it can't be reached. */
  private async press(number: number): Promise<Screen | null> {
    const { page } = this.phone;
    const control = page.locator(`[data-walk="${number}"]`);
    // The menu before a dimmed background covers its middle.
    const pressCorner = () => control.click({ timeout: PRESS_MS, position: { x: 4, y: 4 } });
    try {
      await control.click({ timeout: PRESS_MS }).catch(pressCorner);
    } catch {
      return null;
    }
    return this.settled();
  }

  async through(door: Door): Promise<void> {
    const isMade = typeof door === 'function';
    this.door = isMade ? '(made)' : beginningOf(door);
    if (!new RegExp(values.only).test(this.door)) return;
    const way = typeof door === 'object' ? door.presses : [];
    const entered = await this.enter(door);
    const first = way.length > 0 ? await this.follow(door, way) : entered;
    this.door = [this.walker, this.address, ...way].join(' ');
    if (!first) return this.tell('can no longer be reached');
    this.judge(first);
    const route = routeOf(first.path) ?? first.path;
    if (values.list) console.log(`${this.door} → ${first.path}`);
    if (entered.path !== this.asked || values['no-presses']) return;

    const roads: (readonly string[])[] = [way];
    for (let road = roads.shift(); road; road = roads.shift()) {
      let screen = road === way ? first : await this.follow(door, road);
      for (const { kind, label } of screen?.controls ?? []) {
        // The tabs and the header are the same everywhere: one press of each is enough.
        const isShared = first.hasTabs && /^(tab|button (Notifications|Your profile))/.test(kind);
        const once = `${isShared ? '' : route} ${kind}`;
        if (this.findings.pressed.has(once) || LEAVES_BROWSER.test(label)) continue;
        this.findings.pressed.add(once);

        screen ??= await this.follow(door, road);
        const number: number = screen?.controls.findIndex((each) => each.kind === kind) ?? -1;
        if (!screen || number < 0) continue;
        const effectsBefore = this.effects;
        const next = await this.press(number);
        if (!next) {
          this.tell(`"${label}" can't be pressed`);
          screen = null;
          continue;
        }
        if (next.path !== screen.path) {
          const to = routeOf(next.path) ?? next.path;
          this.judge(next, `"${label}" → `);
          this.findings.ways.set(route, (this.findings.ways.get(route) ?? new Set()).add(to));
          if (values.list) console.log(`${this.door} "${label}" → ${next.path}`);
          const isOnTop = next.pushes > screen.pushes;
          if (isOnTop && !BACK.test(kind) && !kind.startsWith('tab'))
            await this.comeBack(next, screen, label);
          screen = null;
        } else if (next.state === screen.state && this.effects === effectsBefore) {
          if (!NEEDS_INPUT.test(label)) this.tell(`"${label}" does nothing`);
        } else {
          const isKnown = (each: string) => screen?.controls.some((old) => old.kind === each);
          const hasMore = next.controls.some((each) => !isKnown(each.kind));
          if (hasMore && road.length < way.length + 2) roads.push([...road, kind]);
          screen = null;
        }
      }
    }
  }

  /** Opens the screen anew and presses what led to this state of it. */
  private async follow(door: Door, road: readonly string[]): Promise<Screen | null> {
    let screen: Screen | null = await this.openAgain();
    if (screen.path !== this.asked) screen = await this.begin(door);
    for (const kind of road) {
      const number: number = screen.controls.findIndex((each) => each.kind === kind);
      screen = number < 0 ? null : await this.press(number);
      if (!screen) return null;
    }
    return screen;
  }

  /** Whoever has come from a screen gets back to it, or to the list that the new one stands in. */
  private async comeBack(here: Screen, before: Screen, label: string): Promise<void> {
    const number = here.controls.findIndex(({ kind }) => /^button (Go back|Back)/.test(kind));
    if (number < 0) return;
    const back = await this.press(number);
    if (back && back.path !== before.path && !here.path.startsWith(back.path))
      this.tell(`"${label}" → ${here.path}, and back leads to ${back.path}`);
  }
}

async function walk(walker: Walker, build: string): Promise<Findings> {
  const findings: Findings = { problems: new Set(), ways: new Map(), pressed: new Set() };
  const doors = doorsOf(walker);
  await Promise.all(
    Array.from({ length: Number(values['at-once']) }, async () => {
      const app = await openApp({ build, settings: SETTINGS });
      const walkOfOne = new Walk(app, walker, findings);
      for (let door = doors.shift(); door; door = doors.shift()) {
        await walkOfOne
          .through(door)
          .catch((error) =>
            findings.problems.add(`${String(door)}: ${String(error).slice(0, 300)}`),
          );
      }
      await app.close();
    }),
  );
  return findings;
}

function reachedFrom(home: string, ways: Findings['ways']): Set<string> {
  const reached = new Set([home, ...OPENED_BY_LINK]);
  for (const route of reached) for (const next of ways.get(route) ?? []) reached.add(next);
  return reached;
}

async function main(): Promise<void> {
  const build = values.dist ?? mkdtempSync(path.join(tmpdir(), 'dalvenora-walk-'));
  if (!values.dist) await buildWeb({ out: build });

  const reached = new Set<string>();
  let problems = 0;
  for (const walker of Object.keys(HOMES) as Walker[]) {
    if (values.as && values.as !== walker) continue;
    const findings = await walk(walker, build);
    reachedFrom(HOMES[walker], findings.ways).forEach((route) => reached.add(route));
    console.log(`\n${walker}: ${findings.problems.size} to look at`);
    for (const problem of [...findings.problems].sort()) console.log(`  ${problem}`);
    problems += findings.problems.size;
  }
  if (!values.as && !values.only && !values['no-presses']) {
    const lost = APP_ROUTES.filter(
      (route) => !reached.has(route) && !OPENED_BY_LINK.has(route) && !BEHIND_A_FORM.test(route),
    );
    for (const route of lost) console.log(`Nothing leads to ${route}`);
    problems += lost.length;
  }
  if (!values.dist) rmSync(build, { recursive: true, force: true });
  process.exit(problems > 0 ? 1 : 0);
}

void main();
