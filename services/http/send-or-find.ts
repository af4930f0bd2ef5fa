import {
  getSecureItem,
  getSecureKeys,
  getTabAccountId,
  removeSecureItem,
  setSecureItem,
} from '@/services/storage/secure-storage';
import { DAY_MS } from '@/utils/manila-clock';

type Press<Sent, Found> = {
  /** What the person wants, in ids and amounts: "tip b1 5000". A further try for the same is known by it. */
  what: string;
  send: () => Promise<Sent>;
  /** What the service holds of it, or nothing. `since` is when it was first sent, by this phone's clock. */
  find: (since: number) => Promise<Found | null | false>;
  /** Not over when this call succeeds, but when `closePress` says so: a booking made is not yet a booking paid. */
  goesOn?: boolean;
};

/**
 * The way of every press that pays, sends, creates or deletes. Its failure proves nothing, not even a refusal: when a
 * kept-alive connection breaks, the phone's HTTP client sends the request once more by itself, and what comes back is the
 * answer to the second copy. So after any failure the service is asked what it holds, before a word is said. A press that
 * never succeeded stays open, also when the app is closed, and the next try asks first: the service may have been slow.
 *
 * It fails as `send` did when the service holds nothing, and as `find` did when the service couldn't be asked.
 */
export async function sendOrFind<Sent, Found>({
  what,
  send,
  find,
  goesOn = false,
}: Press<Sent, Found>): Promise<Sent | Found> {
  const accountId = getTabAccountId();
  const earlier = openSince(what);
  const since = earlier ?? Date.now();
  const finish = <Result>(result: Result): Result => {
    // Whoever has signed in meanwhile has presses of their own.
    if (!goesOn && getTabAccountId() === accountId) closePress(what);
    return result;
  };

  const known = earlier === null ? null : await find(since);
  if (known) return finish(known);
  setSecureItem(keyOf(what), String(since));
  try {
    return finish(await send());
  } catch (failure) {
    if (getTabAccountId() !== accountId) throw failure;
    const found = await find(since);
    if (found) return finish(found);
    throw failure;
  }
}

const PREFIX = 'dalvenora.open-press.';
const keyOf = (what: string) => `${PREFIX}${getTabAccountId() ?? ''}:${what}`;
const isOpen = (key: string) => Date.now() - Number(getSecureItem(key)) < DAY_MS;

/** When this was first sent, if nobody has heard yet that it succeeded. After a day the same is a new wish. */
export function openSince(what: string): number | null {
  for (const key of getSecureKeys())
    if (key.startsWith(PREFIX) && !isOpen(key)) removeSecureItem(key);
  const since = getSecureItem(keyOf(what));
  return since === undefined ? null : Number(since);
}

/** Each `what` that is open and begins so. */
export const openPresses = (beginning: string): string[] =>
  getSecureKeys()
    .filter((key) => key.startsWith(keyOf(beginning)) && isOpen(key))
    .map((key) => key.slice(keyOf('').length));

/**
 * For what can only be told from a change: what the service held before the press. `what` is then `press` with this behind
 * it, so that a further try compares with the time before the first one.
 */
export async function heldBefore(press: string, read: () => Promise<string>): Promise<string> {
  const [open] = openPresses(press);
  return open === undefined ? read() : open.slice(press.length);
}

/** For a press that adds to a list: an entry that wasn't there before the first try is what was sent. */
export async function sendOrFindNew<Entry extends { id: string }>({
  what,
  send,
  list,
}: {
  what: string;
  send: () => Promise<Entry | null>;
  list: () => Promise<Entry[]>;
}): Promise<Entry | null> {
  const press = `${what} beside `;
  const before = await heldBefore(press, async () => (await list()).map(({ id }) => id).join());
  const known = new Set(before.split(','));
  return sendOrFind({
    what: press + before,
    send,
    find: async () => (await list()).find(({ id }) => !known.has(id)) ?? null,
  });
}

export const closePress = (what: string): void => removeSecureItem(keyOf(what));
