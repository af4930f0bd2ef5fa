import { io } from 'socket.io-client';

import { SEEDED_ACCOUNTS, SIGN_IN_CODE } from '@/local-service/accounts';
import { type LocalService, startLocalService } from '@/local-service/server';

let service: LocalService;
beforeAll(async () => {
  service = await startLocalService({ settings: { refreshReuseSeconds: 0 } });
});
afterAll(() => service.close());

test('starts', async () => {
  const answer = await fetch(`${service.url}/api/v1/config`);
  console.log(answer.status, SEEDED_ACCOUNTS.customer.phone, SIGN_IN_CODE, typeof io);
});
