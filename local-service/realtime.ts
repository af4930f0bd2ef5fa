import type { Server as HttpServer } from 'node:http';
import { Server } from 'socket.io';

import { markRead } from './conversations';
import { readToken } from './tokens';
import type { World } from './world';

/** The realtime channel: one room for each account and one for each open conversation. */
export function openRealtime(server: HttpServer, currentWorld: () => World, allowedOrigin: RegExp) {
  const io = new Server(server, {
    cors: { origin: allowedOrigin, credentials: true },
    serveClient: false,
  });

  const accountOf = (token: unknown) => {
    if (typeof token !== 'string' || token === '') throw new Error('Authentication required');
    const claims = readToken(token);
    if (!claims || claims.exp * 1000 <= Date.now()) throw new Error('Invalid token');
    if (claims.type !== 'access') throw new Error('Invalid token type');
    if (!currentWorld().sessions.has(claims.sid)) throw new Error('Invalid token');
    return claims;
  };

  io.use((socket, next) => {
    try {
      socket.data.claims = accountOf(socket.handshake.auth.token);
      next();
    } catch (error) {
      next(error as Error);
    }
  });

  io.on('connection', (socket) => {
    const accountId: string = socket.data.claims.sub;
    void socket.join(`account:${accountId}`);

    let expiry: NodeJS.Timeout | undefined;
    const expireWithToken = () => {
      clearTimeout(expiry);
      const left = socket.data.claims.exp * 1000 - Date.now();
      expiry = setTimeout(
        () => {
          socket.emit('auth:expired', {});
          socket.disconnect();
        },
        Math.min(left, 2 ** 31 - 1),
      );
    };
    expireWithToken();
    socket.on('disconnect', () => clearTimeout(expiry));

    socket.on('auth:refresh', (token: unknown, acknowledge?: unknown) => {
      let ok = false;
      try {
        const claims = accountOf(token);
        ok = claims.sub === accountId;
        if (ok) {
          socket.data.claims = claims;
          expireWithToken();
        }
      } catch {
        // Answered as not ok.
      }
      if (typeof acknowledge === 'function') acknowledge({ ok });
    });

    const onConversation = (event: string, handle: (conversationId: string) => void) =>
      socket.on(event, (id: unknown) => {
        if (
          typeof id === 'string' &&
          currentWorld().conversations.get(id)?.members.includes(accountId)
        )
          handle(id);
      });
    onConversation('join:conversation', (id) => void socket.join(`conversation:${id}`));
    onConversation('leave:conversation', (id) => void socket.leave(`conversation:${id}`));
    for (const event of ['typing:start', 'typing:stop']) {
      onConversation(event, (id) =>
        socket.to(`conversation:${id}`).emit(event, { userId: accountId, conversationId: id }),
      );
    }
    onConversation('mark:read', (id) => markRead(currentWorld(), id, accountId));
  });

  return {
    emit: (accountId: string, event: string, payload: unknown) =>
      void io.to(`account:${accountId}`).emit(event, payload),
    /** Whether the account has an open app. */
    isOnline: (accountId: string) => io.sockets.adapter.rooms.has(`account:${accountId}`),
    /** Drops every connection as a lost network would: the clients connect again by themselves. */
    drop: () => io.sockets.sockets.forEach((socket) => socket.conn.close()),
    /** The server closes these connections; the clients have to sign in anew. */
    disconnectAll: () => io.disconnectSockets(true),
    close: () => io.close(),
  };
}
