import type { OpenedApp, OpenOptions } from '@/tests/browser/harness';

/** One thing that people do with the app, from its first screen to its end. */
export interface Road {
  settings: OpenOptions['settings'];
  /** Sentences of the app, each with whether it is true by the service's books when it appears. */
  claims: Record<string, (app: OpenedApp) => boolean>;
  /** Walks it once; `turn` counts the walks on one phone. Gives back what is still wrong once everything has settled. */
  walk: (app: OpenedApp, chance: Chance, turn: number) => Promise<() => string[]>;
}

/** How many times faster the app's longer waits pass: its time limits, pauses and polls. */
export const HURRY = 10;
const LONGEST_DELAY_MS = 2500;
/** After the last answer of a walk. */
export const SETTLING_MS = LONGEST_DELAY_MS + 60_000 / HURRY;

export const pause = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

/** The first of these that is true, within 20 seconds. */
export async function firstOf<Name extends string>(
  states: Record<Name, () => Promise<boolean>>,
): Promise<Name> {
  const names = Object.keys(states) as Name[];
  for (const end = Date.now() + 20_000; Date.now() < end; await pause(20)) {
    for (const name of names) if (await states[name]()) return name;
  }
  throw new Error(`Stuck: none of ${names.join(', ')}`);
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

/** Has the connection do something to about every second of these calls, and to the calls that follow a failure. */
export function roughen(app: OpenedApp, chance: Chance, calls: readonly string[]): void {
  const mishaps = [
    () => ({ lost: true }),
    () => ({ cut: true }),
    () => ({ repeated: true }),
    () => ({ delayMs: chance.upTo(LONGEST_DELAY_MS) }),
    () => ({ delayMs: chance.upTo(LONGEST_DELAY_MS), lost: true }),
    () => ({ delayMs: chance.upTo(600), repeated: true }),
    () => ({ status: chance.oneOf([408, 409, 429, 500, 503]) }),
  ];
  app.service.control.reset();
  for (const call of calls) {
    const [method, path] = call.split(' ');
    while (chance.in100(45))
      app.service.control.next({ method, path, answer: chance.oneOf(mishaps)() });
  }
}
