import { randomBytes, randomUUID } from 'node:crypto';

import { buildSettings } from '@/constants/build-settings';
import { SEEDED_ACCOUNTS } from '@/local-service/accounts';
import { getMediaUrl } from '@/services/media/job-media.service';
import type { PickedMedia } from '@/services/media/media-types';
import { uploadPickedMedia } from '@/services/media/media-upload';
import { initSecureStorage, storeTokens, storeUser } from '@/services/storage/secure-storage';
import { phoneFiles } from '@/tests/fakes/files';
import { answerHttpWith, sendHttpTo } from '@/tests/fakes/http';
import { emptyKeyValueStores } from '@/tests/fakes/key-value-store';
import { localService } from '@/tests/local-service/client';

const CHUNK = 256 * 1024;
const service = localService({ chunkBytes: CHUNK });

beforeEach(async () => {
  await initSecureStorage();
  sendHttpTo(service.url, buildSettings.apiUrl);
  const { accessToken, refreshToken } = await service.signIn(SEEDED_ACCOUNTS.customer);
  storeTokens(accessToken, refreshToken);
  storeUser(JSON.stringify({ id: 'customer' }));
});
afterEach(() => {
  answerHttpWith(null);
  emptyKeyValueStores();
});

it('brings a video over a connection that breaks twice, and sends no accepted chunk again', async () => {
  const bytes = randomBytes(4 * 1024 * 1024 + 77);
  const uri = 'file:///cache/Camera/video.mp4';
  phoneFiles.set(uri, new Uint8Array(bytes));
  const video: PickedMedia = {
    kind: 'video',
    source: { platform: 'native', uri },
    mime: 'video/mp4',
    size: bytes.length,
    durationMs: 20_000,
    previewUri: uri,
  };
  const breakAt = (index: number, how: object) =>
    service.control('next', {
      method: 'PUT',
      path: `/api/v1/job-media/:id/chunks/${index}`,
      answer: how,
    });
  // One chunk arrives but its answer doesn't; another never arrives.
  await breakAt(5, { lost: true });
  await breakAt(11, { cut: true });

  const progress: number[] = [];
  const mediaId = await uploadPickedMedia(video, randomUUID(), {
    purpose: 'job_request',
    backoffMs: [10, 20, 40],
    onProgress: (done) => progress.push(done),
  });

  const { url } = await getMediaUrl(mediaId);
  const arrived = await (await nodeHttp.fetch(service.url + url)).arrayBuffer();
  expect(Buffer.from(arrived).equals(bytes)).toBe(true);

  const calls = (await (
    await nodeHttp.fetch(`${service.url}/control/calls?method=PUT`)
  ).json()) as {
    path: string;
  }[];
  const sent = calls.map(({ path }) => Number(path.split('/').pop()));
  const each = Array.from({ length: 17 }, (_, index) => index);
  expect(sent).toEqual(each.flatMap((index) => (index === 11 ? [11, 11] : [index])));
  expect(progress).toEqual(each.map((index) => index + 1));
});
