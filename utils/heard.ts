/**
 * What live events make old. One step of a job comes as several events, and each names much that nobody is looking at:
 * all of it is marked at once, and what somebody sees is read once, a moment later. The rest waits until it is seen.
 */
import {
  focusManager,
  type Query,
  type QueryCache,
  type QueryClient,
  type QueryKey,
} from '@tanstack/react-query';

const BURST_MS = 300;
const FIRST_PAUSE_MS = 5_000;
const LONGEST_PAUSE_MS = 30_000;
const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

declare module '@tanstack/react-query' {
  interface Register {
    /** Whether somebody sees the screen that reads; without it, as for the counts on the tabs, somebody always does. */
    queryMeta: { isInFront?: () => boolean };
  }
}

/** By cache, as the screens share one: what waits to be read, and when it was last heard of. */
const waiting = new WeakMap<QueryCache, Map<Query, number>>();
const bursts = new WeakSet<QueryCache>();
/** Where reads fail. */
const troubled = new WeakSet<QueryCache>();

/**
 * Marks what is cached under these keys as old, with every longer key that begins with one of them; `type` "active" leaves
 * out what nobody uses.
 */
export function markHeard(
  queryClient: QueryClient,
  keys: readonly QueryKey[],
  type: 'all' | 'active' = 'all',
): void {
  const found = keys.flatMap((queryKey) => queryClient.getQueryCache().findAll({ queryKey, type }));
  for (const query of found) {
    const { promise } = query;
    note(queryClient, query);
    // A read under way may have been answered before the event: one more follows, unless another has begun since.
    void promise
      ?.catch(() => undefined)
      .then(() => {
        if (!query.promise) note(queryClient, query);
      });
  }
}

/** Somebody asks for the screen that they have before them: what it reads is read anew, as if it were opened. */
export function markInFront(queryClient: QueryClient): void {
  for (const query of queryClient.getQueryCache().findAll({ type: 'active' }))
    if (query.observers.some(({ options }) => options.meta?.isInFront?.()))
      note(queryClient, query);
}

/** The service was away: nobody has to ask by hand for what it couldn't answer. */
export function markFailed(queryClient: QueryClient): void {
  const failed = { type: 'active', predicate: isWorthAnother } as const;
  for (const query of queryClient.getQueryCache().findAll(failed)) note(queryClient, query);
}

/** Of a read that has failed. By their own rule, reads give up on what is gone. */
const isWorthAnother = ({ state: { error }, options: { retry } }: Query): boolean =>
  error !== null && typeof retry === 'function' && retry(0, error);

function keepWaiting(cache: QueryCache, query: Query): void {
  const heard = waiting.get(cache) ?? new Map<Query, number>();
  waiting.set(cache, heard.set(query, Date.now()));
}

function note(queryClient: QueryClient, query: Query): void {
  const cache = queryClient.getQueryCache();
  keepWaiting(cache, query);
  query.invalidate();
  if (bursts.has(cache)) return;
  bursts.add(cache);
  setTimeout(() => {
    bursts.delete(cache);
    readHeard(queryClient);
  }, BURST_MS);
}

/** What was heard of, can be seen now, and hasn't been read since. */
function dueIn(cache: QueryCache): Query[] {
  const heard = waiting.get(cache);
  if (!heard || !focusManager.isFocused()) return [];
  return [...heard].flatMap(([query, since]) => {
    const isHeld = cache.get(query.queryHash) === query; // not since somebody has signed out
    const readers = isHeld ? query.observers.filter((one) => one.getCurrentResult().isEnabled) : [];
    if (readers.length > 0 && !readers.some(isSeen)) return [];
    if (readers.length > 0 && query.state.dataUpdatedAt <= since) return query;
    heard.delete(query);
    return [];
  });
}

/** After a burst, and when somebody comes back to a screen or to the app. */
export function readHeard(queryClient: QueryClient, isSomebodyBack = false): void {
  const cache = queryClient.getQueryCache();
  const isResting = ({ state }: Query) =>
    !isSomebodyBack && state.error !== null && troubled.has(cache);
  for (const query of dueIn(cache)) if (!isResting(query)) void read(queryClient, query);
}

const readsForEvents = new WeakSet<Promise<unknown>>();

/** Resolves with whether the service still owes an answer. */
async function read(queryClient: QueryClient, query: Query): Promise<boolean> {
  const cache = queryClient.getQueryCache();
  waiting.get(cache)?.delete(query);
  const hadFailed = query.state.error !== null;
  const isUnderWay = query.state.fetchStatus === 'fetching';
  const reading = query.fetch();
  if (!isUnderWay && query.promise) readsForEvents.add(query.promise);
  try {
    await reading;
    return false;
  } catch {
    const isOwed = isWorthAnother(query);
    const isWithoutRule = query.state.error !== null && !query.options.retry;
    // The event won't come again. Reads without a rule of their own are tried once more, and follow the others then.
    if (isOwed || isWithoutRule) keepWaiting(cache, query);
    if (isOwed || (isWithoutRule && !hadFailed)) void waitForService(queryClient);
    return isOwed;
  }
}

/** Events don't add to what a service in trouble is asked: one read asks for all, until the service answers it. */
async function waitForService(queryClient: QueryClient): Promise<void> {
  const cache = queryClient.getQueryCache();
  if (troubled.has(cache)) return;
  troubled.add(cache);
  let hasFailed = true;
  for (let pauseMs = FIRST_PAUSE_MS; hasFailed; pauseMs = Math.min(2 * pauseMs, LONGEST_PAUSE_MS)) {
    // Not all phones at the same moment.
    await pause(pauseMs * (1 - Math.random() / 2));
    const next = dueIn(cache).find(isWorthAnother);
    hasFailed = next !== undefined && (await read(queryClient, next));
  }
  troubled.delete(cache);
  markFailed(queryClient);
  readHeard(queryClient);
}

/** Whether what is being read was asked for by live events alone: nobody waits for it. */
export const isReadForEvents = ({ promise }: Query): boolean =>
  promise !== undefined && readsForEvents.has(promise);

const isSeen = ({ options }: Query['observers'][number]) => options.meta?.isInFront?.() ?? true;
