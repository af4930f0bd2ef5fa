import { randomBytes, randomUUID } from 'node:crypto';

import { SEEDED_ACCOUNTS } from '@/local-service/accounts';

import { localService } from './client';

const service = localService({ chunkBytes: 1000 });

it('keeps an upload byte for byte, each part once and in order', async () => {
  const token = (await service.signIn(SEEDED_ACCOUNTS.customer)).accessToken;
  const bytes = randomBytes(2500);
  const file = {
    purpose: 'job_request',
    kind: 'photo',
    mime: 'image/jpeg',
    totalBytes: bytes.length,
    clientUploadId: randomUUID(),
  };
  const open = () => service.call('POST', '/job-media', { token, body: file });
  const { id } = (await open()).data;
  const put = (index: number) =>
    service.call('PUT', `/job-media/${id}/chunks/${index}`, {
      token,
      body: bytes.subarray(index * 1000, (index + 1) * 1000),
    });

  expect((await put(1)).error).toMatchObject({ code: 'chunk_out_of_order', nextIndex: 0 });
  expect((await put(0)).data).toEqual({ nextIndex: 1 });
  expect((await put(0)).error).toMatchObject({ nextIndex: 1 });
  const early = await service.call('POST', `/job-media/${id}/complete`, { token });
  expect(early.error).toMatchObject({ code: 'upload_incomplete', nextIndex: 1 });
  expect((await open()).data).toMatchObject({ id, nextIndex: 1 });
  await put(1);
  await put(2);

  const { url } = (await service.call('POST', `/job-media/${id}/complete`, { token })).data;
  const stored = await (await nodeHttp.fetch(service.url + url)).arrayBuffer();
  expect(Buffer.from(stored).equals(bytes)).toBe(true);
});
