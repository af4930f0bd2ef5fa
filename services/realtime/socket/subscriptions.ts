import type { Socket } from 'socket.io-client';

type Handler = (...payload: unknown[]) => void;

/** Subscriptions outlive connections: each socket that the app opens is attached to all of them. */
let socket: Socket | null = null;
const subscribers = new Map<string, Set<Handler>>();
/** What the socket itself calls: one for each event that anybody follows. */
const dispatchers = new Map<string, Handler>();

export function callAll<Arguments extends unknown[]>(
  listeners: Iterable<(...args: Arguments) => void>,
  ...args: Arguments
) {
  for (const listener of [...listeners]) {
    try {
      listener(...args);
    } catch {
      // One failing screen must not keep the news from the others.
    }
  }
}

export function attachSubscriptions(client: Socket): void {
  socket = client;
  for (const event of subscribers.keys()) attachDispatcher(event);
}

function attachDispatcher(event: string): void {
  if (!socket || dispatchers.has(event)) return;
  const dispatch: Handler = (...payload) => callAll(subscribers.get(event) ?? [], ...payload);
  dispatchers.set(event, dispatch);
  socket.on(event, dispatch);
}

/** Calls the handler for every event of that name, over any number of connections. Returns the way to stop. */
export function subscribeSocketEvent(event: string, handler: Handler): () => void {
  const handlers = subscribers.get(event) ?? new Set();
  subscribers.set(event, handlers.add(handler));
  attachDispatcher(event);
  return () => {
    if (!handlers.delete(handler) || handlers.size > 0) return;
    subscribers.delete(event);
    const dispatch = dispatchers.get(event);
    if (dispatch) socket?.off(event, dispatch);
    dispatchers.delete(event);
  };
}
