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

it('holds a request to the limits that it tells the app', async () => {
  const token = (await service.signIn(SEEDED_ACCOUNTS.customer)).accessToken;
  const { maxPhotos, voiceMaxSeconds } = (await service.call('GET', '/config')).data.jobMedia;
  const open = (file: object) =>
    service.call('POST', '/job-media', {
      token,
      body: { purpose: 'job_request', totalBytes: 1, clientUploadId: randomUUID(), ...file },
    });
  const long = { kind: 'voice', mime: 'audio/mp4', durationMs: (voiceMaxSeconds + 1) * 1000 };
  expect((await open(long)).error?.code).toBe('too_long');

  const mediaIds: string[] = [];
  for (let count = 0; count <= maxPhotos; count += 1) {
    const { id } = (await open({ kind: 'photo', mime: 'image/jpeg' })).data;
    await service.call('PUT', `/job-media/${id}/chunks/0`, { token, body: Buffer.from('x') });
    await service.call('POST', `/job-media/${id}/complete`, { token });
    mediaIds.push(id);
  }
  const send = async (ids: string[]) =>
    service.call('POST', '/bookings/job-request', {
      token,
      body: { ...(await service.newRequest()), mediaIds: ids },
    });
  expect((await send(mediaIds)).error?.code).toBe('JOB_MEDIA_LIMIT');
  expect((await send(mediaIds.slice(1))).error).toBeUndefined();
});
