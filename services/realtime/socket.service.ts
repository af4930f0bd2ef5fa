import { io, type Socket } from 'socket.io-client';

import { platformConfig } from '@/services/config/platform-config';
import { refreshAuthSession } from '@/services/http/api-client.service';
import { REALTIME_CLIENT_EVENTS, REALTIME_EVENTS } from '@/services/realtime/realtime-events';
import { attachSubscriptions, callAll } from '@/services/realtime/socket/subscriptions';
import { clockOffsetMs } from '@/services/session/session-tokens';
import { decodeJwtTimes, tokenRefreshDelay } from '@/services/session/token-times';
import { getAccessToken } from '@/services/storage/secure-storage';
import { fieldsOf } from '@/utils/records';

export { subscribeSocketEvent } from '@/services/realtime/socket/subscriptions';

const TOKEN_REFRESH_RETRY_BASE_MS = 5_000;
const TOKEN_REFRESH_RETRY_MAX_MS = 300_000;
/** Reconnects in a row that may follow a refused or closed connection without one of them succeeding. */
const MAX_RECOVERY_ATTEMPTS = 3;
const RECONNECT_MS = 1_000;
const RECONNECT_MAX_MS = 30_000;
/** What ends sooner was no connection but for a moment. */
const STANDING_MS = 1_500;
/** So many of them in a row come from a service in trouble. */
const TROUBLE = 2;
const AUTH_REFUSALS: ReadonlySet<string> = new Set([
  'Invalid token',
  'Authentication required',
  'Invalid token type',
]);

type StatusListener = (connected: boolean) => void;

let socket: Socket | null = null;
let stopped = true;
/** Raised at every disconnect, so that work begun under an earlier sign-in drops its result. */
let generation = 0;
let refreshTimer: ReturnType<typeof setTimeout> | null = null;
let lastRefreshAt = 0;
let refreshRetries = 0;
let recoveryAttempts = 0;
let recovering = false;
let connectedAt = 0;
let briefConnections = 0;
let standingTimer: ReturnType<typeof setTimeout> | undefined;

const joinedConversations = new Map<string, number>();
const statusListeners = new Set<StatusListener>();

/** Where the connection goes for an API address: the origin, and the API's own path in front of the socket's. */
function socketEndpoint(url: string): { url: string; path: string } {
  const match = /^([a-z][a-z0-9+.-]*:\/\/[^/?#]*)([^?#]*)/i.exec(url);
  if (!match) return { url, path: '/socket.io' };
  return { url: match[1] ?? url, path: `${(match[2] ?? '').replace(/\/+$/, '')}/socket.io` };
}

function storedToken(): string | undefined {
  try {
    return getAccessToken();
  } catch {
    // The secure store isn't open; the service refuses, and the next return to the app tries again.
    return undefined;
  }
}

function createSocket(): Socket {
  const endpoint = socketEndpoint(platformConfig.apiUrl);
  const client = io(endpoint.url, {
    path: endpoint.path,
    transports: ['websocket'],
    autoConnect: false,
    reconnection: true,
    reconnectionAttempts: Infinity,
    reconnectionDelay: RECONNECT_MS,
    reconnectionDelayMax: RECONNECT_MAX_MS,
    auth: (send) => send({ token: storedToken() }),
  });
  client.on('connect', handleConnect);
  client.on('disconnect', handleDisconnect);
  client.on('connect_error', handleConnectError);
  client.on(REALTIME_EVENTS.AUTH_EXPIRED, handleRefusal);
  return client;
}

export function connectSocket(): Socket {
  stopped = false;
  if (!socket) {
    socket = createSocket();
    attachSubscriptions(socket);
  }
  // The timer that finds out about a dead connection sleeps with the phone. This has the library look at the clock.
  if (socket.connected) socket.io.engine._hasPingExpired();
  // "Active" covers a connection that the library is still trying to make or to restore.
  else if (!socket.active) {
    recoveryAttempts = 0;
    socket.connect();
  }
  return socket;
}

/**
 * The phone has a network again, or somebody is back in the app. After a longer loss the next attempt would be up to 45
 * seconds away, and one that began before the phone slept may hang.
 */
export function retrySocket(): void {
  if (stopped || !socket || socket.connected) return;
  recoveryAttempts = 0;
  socket.disconnect().connect();
}

export function disconnectSocket(): void {
  stopped = true;
  generation += 1;
  recovering = false;
  recoveryAttempts = 0;
  refreshRetries = 0;
  cancelRefreshTimer();
  joinedConversations.clear();
  socket?.disconnect();
  briefConnections = 0;
}

export function isSocketConnected(): boolean {
  return socket?.connected ?? false;
}

/**
 * Tells the listener about every connection (true) and every loss of it (false). Everybody reads anew then what they have
 * missed: while the service is in trouble, only a connection that has stood for a moment is told of.
 */
export function onSocketStatus(listener: StatusListener): () => void {
  statusListeners.add(listener);
  return () => {
    statusListeners.delete(listener);
  };
}

// ---- chat

function emitWhileConnected(event: string, conversationId: string): void {
  if (socket?.connected) socket.emit(event, conversationId);
}

/** Several screens may show one conversation; it stays joined until the last has left. */
export function joinConversation(conversationId: string): void {
  const count = joinedConversations.get(conversationId) ?? 0;
  joinedConversations.set(conversationId, count + 1);
  if (count === 0) emitWhileConnected('join:conversation', conversationId);
}

export function leaveConversation(conversationId: string): void {
  const count = joinedConversations.get(conversationId) ?? 0;
  if (count > 1) {
    joinedConversations.set(conversationId, count - 1);
    return;
  }
  joinedConversations.delete(conversationId);
  if (count === 1) emitWhileConnected('leave:conversation', conversationId);
}

export function emitTypingStart(conversationId: string): void {
  emitWhileConnected('typing:start', conversationId);
}

export function emitTypingStop(conversationId: string): void {
  emitWhileConnected('typing:stop', conversationId);
}

export function emitMarkRead(conversationId: string): void {
  emitWhileConnected('mark:read', conversationId);
}

// ---- connection

function handleConnect(): void {
  connectedAt = performance.now();
  recoveryAttempts = 0;
  for (const conversationId of joinedConversations.keys())
    emitWhileConnected('join:conversation', conversationId);
  scheduleTokenRefresh();
  if (briefConnections < TROUBLE) callAll(statusListeners, true);
  else standingTimer = setTimeout(callAll, STANDING_MS, statusListeners, true);
}

function handleDisconnect(reason: string): void {
  clearTimeout(standingTimer);
  cancelRefreshTimer();
  briefConnections = performance.now() - connectedAt < STANDING_MS ? briefConnections + 1 : 0;
  callAll(statusListeners, false);
  // After any other reason the library reconnects by itself, and after every connection with its shortest pause.
  if (reason === 'io server disconnect') handleRefusal();
  else
    socket?.io.reconnectionDelay(Math.min(RECONNECT_MS * 2 ** briefConnections, RECONNECT_MAX_MS));
}

function handleConnectError(error: Error): void {
  if (socket && !socket.active && AUTH_REFUSALS.has(error.message)) void recoverAuth();
}

/** The service has let this connection in, and refuses it after all. Another token helps once, if at all. */
function handleRefusal(): void {
  if (briefConnections < TROUBLE) void recoverAuth();
  else startRefreshTimer(RECONNECT_MAX_MS, recoverAuth);
}

// ---- keeping the sign-in fresh

function cancelRefreshTimer(): void {
  if (refreshTimer !== null) clearTimeout(refreshTimer);
  refreshTimer = null;
}

function startRefreshTimer(delayMs: number, run: () => Promise<unknown>): void {
  cancelRefreshTimer();
  refreshTimer = setTimeout(() => {
    refreshTimer = null;
    void run();
  }, delayMs);
}

function scheduleTokenRefresh(): void {
  cancelRefreshTimer();
  const times = decodeJwtTimes(storedToken() ?? '');
  if (times)
    startRefreshTimer(
      tokenRefreshDelay(times, {
        now: Date.now(),
        clockOffsetMs: clockOffsetMs(),
        lastRefreshAt,
      }),
      refreshSocketToken,
    );
}

function scheduleRetry(run: () => Promise<unknown>): void {
  const delayMs = Math.min(
    TOKEN_REFRESH_RETRY_MAX_MS,
    TOKEN_REFRESH_RETRY_BASE_MS * 2 ** Math.min(20, refreshRetries),
  );
  refreshRetries += 1;
  startRefreshTimer(delayMs, run);
}

function noteRefreshSucceeded(): void {
  refreshRetries = 0;
  lastRefreshAt = Date.now();
}

/** Renews the access token and hands it to the service over the open connection. True when the service took it. */
export async function refreshSocketToken(): Promise<boolean> {
  cancelRefreshTimer();
  const client = socket;
  const startedIn = generation;
  if (!client || stopped) return false;

  const refreshed = await refreshAuthSession();
  if (startedIn !== generation) return false;
  if (!refreshed) {
    if (client.connected) scheduleRetry(refreshSocketToken);
    return false;
  }

  noteRefreshSucceeded();
  const token = storedToken();
  if (!token || !client.connected) return false;
  const accepted = await handOver(client, token);
  if (startedIn !== generation || !accepted) return false;
  recoveryAttempts = 0;
  scheduleTokenRefresh();
  return true;
}

function handOver(client: Socket, token: string): Promise<boolean> {
  return new Promise((resolve) => {
    client.emit(REALTIME_CLIENT_EVENTS.AUTH_REFRESH, token, (answer: unknown) => {
      resolve(fieldsOf(answer).ok === true);
    });
  });
}

/** The service no longer accepts this connection's token: get a new one and connect again. */
async function recoverAuth(): Promise<void> {
  if (recovering || stopped || !socket || recoveryAttempts >= MAX_RECOVERY_ATTEMPTS) return;
  cancelRefreshTimer();
  recovering = true;
  const startedIn = generation;
  const refreshed = await refreshAuthSession();
  if (startedIn !== generation) return;
  recovering = false;
  if (!refreshed) {
    scheduleRetry(recoverAuth);
    return;
  }
  noteRefreshSucceeded();
  if (socket.connected) return;
  recoveryAttempts += 1;
  socket.connect();
}
