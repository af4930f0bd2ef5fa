import { SEEDED_ACCOUNTS } from '@/local-service/accounts';

import { localService } from './client';

const service = localService({ accessTokenSeconds: 10 });
const { customer } = SEEDED_ACCOUNTS;

/** The app's own client library, over a real connection. */
function connect(token: string) {
  Object.assign(globalThis, { WebSocket: jest.requireActual('ws') });
  const { io } = jest.requireActual<typeof import('socket.io-client')>('socket.io-client');
  return io(service.url, { transports: ['websocket'], auth: { token }, reconnection: false });
}

const next = (socket: ReturnType<typeof connect>, event: string) =>
  new Promise((resolve) => socket.once(event, resolve));

// The network needs its own timers; only the clock that ends connections is the test's.
beforeEach(() =>
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'nextTick', 'queueMicrotask', 'performance'] }),
);

it('connects with a token, hands over a newer one and ends with the last', async () => {
  const refused = connect('nonsense');
  await expect(next(refused, 'connect_error')).resolves.toMatchObject({ message: 'Invalid token' });

  const socket = connect((await service.signIn(customer)).accessToken);
  await next(socket, 'connect');
  const received = next(socket, 'quote:received');
  await service.control('emit', {
    accountId: customer.id,
    event: 'quote:received',
    payload: { bookingId: 'b1' },
  });
  await expect(received).resolves.toEqual({ bookingId: 'b1' });

  jest.advanceTimersByTime(8_000);
  const { accessToken } = await service.signIn(customer);
  await expect(socket.emitWithAck('auth:refresh', accessToken)).resolves.toEqual({ ok: true });
  jest.advanceTimersByTime(8_000);
  await expect(socket.emitWithAck('auth:refresh', 'nonsense')).resolves.toEqual({ ok: false });

  const ended = next(socket, 'disconnect');
  jest.advanceTimersByTime(3_000);
  await expect(ended).resolves.toBe('io server disconnect');
});
