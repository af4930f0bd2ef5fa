import type { Locator } from 'playwright-core';

import type { AccountName, OpenedApp, OpenOptions, Phone } from '@/tests/browser/harness';

/** One thing that people do with the app, from its first screen to its end. */
export interface Road {
  settings: OpenOptions['settings'];
  /** Sentences of the app, each with whether it is true by the service's books when it appears. */
  claims: Record<string, (app: OpenedApp) => boolean>;
  /** Walks it once; `turn` counts the walks on one phone. Gives back what is still wrong once everything has settled. */
  walk: (app: OpenedApp, chance: Chance, turn: number, phoneOf: PhoneOf) => Promise<() => string[]>;
}

/** The phone of somebody who goes the road together with the customer; that of a visitor, who is new each time. */
export type PhoneOf = (who: AccountName | 'visitor') => Promise<Phone>;

/** How many times faster the app's longer waits pass: its time limits, pauses and polls. */
export const HURRY = 10;
export const LONGEST_DELAY_MS = 2500;
/** After the last answer of a walk. */
export const SETTLING_MS = LONGEST_DELAY_MS + 60_000 / HURRY;

export const pause = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

/** For whoever watches. */
export const tell = (words: string) => {
  if (process.env.TELL) console.log(`${new Date().toISOString()} ${words}`);
};

/** The first of these that is true, within 20 seconds. */
export async function firstOf<Name extends string>(
  states: Record<Name, () => Promise<boolean>>,
): Promise<Name> {
  const names = Object.keys(states) as Name[];
  for (const end = Date.now() + 20_000; Date.now() < end; await pause(20)) {
    for (const name of names)
      if (await states[name]()) {
        tell(name);
        return name;
      }
  }
  throw new Error(`Stuck: none of ${names.join(', ')}`);
}

/** What somebody wants to get done, and what they do about what they see. */
export interface Errand {
  phone: Phone;
  /** Where they begin, also when they have closed the app meanwhile: read each time. */
  readonly from: string;
  /** What was under way when they closed the app isn't shown until it has arrived. They give it the time. */
  isPatient?: boolean;
  done: Locator;
  /** What they press or fill in when they see it; what stands first is done first. */
  steps: readonly (readonly [Locator, (seen: Locator) => Promise<unknown>])[];
}

/** A payment that nobody has heard of is held back for two minutes, and they press on meanwhile. */
const MOST_STEPS = 200;
/** Nobody acts on a screen that is only being drawn. */
const LOOKING_MS = 200;
const LONGEST_STEP_MS = 8000;
const LONGEST_START_MS = 60_000;

/** Goes on until the app says that it is done, and closes the app now and then at the worst moment. */
export async function run(errand: Errand, chance: Chance): Promise<void> {
  const { phone, isPatient = false, done, steps } = errand;
  const open = () => phone.visit(errand.from);
  const sees = (wanted: Locator) => async () => {
    const seen = wanted.filter({ visible: true }).last();
    // It may go away between the two looks.
    return (await seen.isVisible()) && (await seen.isEnabled({ timeout: 100 }).catch(() => false));
  };
  const states = Object.fromEntries([
    ['done', sees(done)],
    ...steps.map(([wanted]) => [String(wanted), sees(wanted)]),
  ]) as Record<string, () => Promise<boolean>>;

  phone.page.setDefaultTimeout(LONGEST_STEP_MS);
  phone.page.setDefaultNavigationTimeout(LONGEST_START_MS);
  await open().catch(open);
  for (let taken = 0; taken < MOST_STEPS; taken += 1) {
    await pause(LOOKING_MS);
    const now = await firstOf(states);
    // It may have been drawn while the rest was looked at.
    if (now === 'done' || (await states.done!())) return;
    const [wanted, act] = steps.find(([one]) => String(one) === now)!;
    // Whoever is too late looks again.
    await act(wanted.filter({ visible: true }).last()).catch(() => undefined);
    if (chance.in100(12)) {
      await pause(chance.upTo(700));
      await open().catch(open);
      if (isPatient) await pause(LONGEST_DELAY_MS);
    }
  }
  throw new Error(`Never got done with ${errand.from}`);
}

export type Chance = ReturnType<typeof chanceOf>;

/** Chance that falls the same way for the same number, so that a walk can be repeated. */
export function chanceOf(number: number) {
  let state = Math.imul(number + 1, 0x9e3779b9);
  const next = () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
  const upTo = (most: number) => Math.floor(next() * most);
  return {
    upTo,
    in100: (share: number) => next() * 100 < share,
    oneOf: <Item>(items: readonly Item[]): Item => items[upTo(items.length)]!,
  };
}

/**
 * Has the connection do something to about every second of these calls, and to the calls that follow a failure. The `bare`
 * ones carry no id: when the phone repeats one by itself, neither the app nor the service can tell it from a second wish.
 * They are spared that. Of all that the app reads, `readsIn100` go wrong.
 */
export function roughen(
  app: OpenedApp,
  chance: Chance,
  calls: readonly string[],
  bare: readonly string[] = [],
  readsIn100 = 0,
): void {
  const mishaps = [
    ...mishapsBy(chance),
    () => ({ delayMs: chance.upTo(LONGEST_DELAY_MS) }),
    () => ({ delayMs: chance.upTo(LONGEST_DELAY_MS), lost: true }),
  ];
  const repeats = [
    () => ({ repeated: true }),
    () => ({ delayMs: chance.upTo(600), repeated: true }),
  ];
  app.service.control.reset();
  for (const call of [...calls, ...bare]) {
    const [method, path] = call.split(' ');
    const possible = bare.includes(call) ? mishaps : [...mishaps, ...repeats];
    while (chance.in100(45))
      app.service.control.next({ method, path, answer: chance.oneOf(possible)() });
  }
  // How often the app reads depends on the machine, so it has a chance of its own.
  const ofReads = chanceOf(chance.upTo(1_000_000));
  const late = () => ({ delayMs: ofReads.upTo(LONGEST_DELAY_MS) });
  app.service.control.otherwise = (method) =>
    method === 'GET' && ofReads.in100(readsIn100)
      ? ofReads.oneOf([late, ...mishapsBy(ofReads)])()
      : null;
}

const mishapsBy = (chance: Chance) => [
  () => ({ lost: true }),
  () => ({ cut: true }),
  () => ({ delayMs: chance.upTo(600), lost: true }),
  () => ({ status: chance.oneOf([408, 409, 429, 500, 503]) }),
];
