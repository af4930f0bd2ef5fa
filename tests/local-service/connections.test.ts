import { Agent, get } from 'node:http';

import { startLocalService } from '@/local-service/server';

it('keeps connections alive, and ends them when it closes', async () => {
  const service = await startLocalService();
  const agent = new Agent({ keepAlive: true });
  const portOfCall = () =>
    new Promise((resolve, reject) => {
      get(`${service.url}/api/v1/config`, { agent }, (answer) => {
        const { localPort } = answer.socket;
        answer.on('end', () => setImmediate(resolve, localPort)).resume();
      }).on('error', reject);
    });
  const first = await portOfCall();
  expect(await portOfCall()).toBe(first);
  await service.close();
  await expect(portOfCall()).rejects.toThrow();
});
