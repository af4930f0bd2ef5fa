import {
  decideUpdate,
  fetchAndroidRelease,
  formatMegabytes,
  pendingUpdateOutcome,
  savePendingUpdate,
} from '@/areas/app-update/android-release.service';
import { platformConfig } from '@/services/config/platform-config';
import { storage } from '@/services/http/api-client.service';
import { fakeService } from '@/tests/support/fake-service';

import { RECORD, RELEASE } from './release-build';

jest.mock('@/constants/build-settings', () => require('@/tests/app-update/release-build'));

const service = fakeService();
const LATEST = '/api/v1/app-releases/android/latest';
afterEach(() => jest.restoreAllMocks());

it('reads the newest release, without telling who asks', async () => {
  service.on('GET', LATEST, { data: { ...RECORD, notes: 'x'.repeat(501) } });
  await expect(fetchAndroidRelease()).resolves.toEqual({ ...RELEASE, notes: 'x'.repeat(500) });
  expect(service.calls[0]?.headers.authorization).toBeUndefined();
});

it('knows "nothing published" from a failure', async () => {
  service.on('GET', LATEST, { status: 404 });
  await expect(fetchAndroidRelease()).resolves.toBeNull();
  service.on('GET', LATEST, { status: 503 });
  await expect(fetchAndroidRelease()).rejects.toMatchObject({ status: 503 });
});

it('downloads nothing that others on the network could replace', async () => {
  jest.replaceProperty(platformConfig, 'apiUrl', 'http://service.test');
  service.on('GET', `http://service.test${LATEST}`, { data: RECORD });
  await expect(fetchAndroidRelease()).rejects.toThrow('Updates are only downloaded over HTTPS.');
});

const files = '/api/v1/app-releases/android/files/';

it.each<[string, object | null]>([
  ['no record', null],
  ['another app', { packageName: 'ph.other.app' }],
  ['another channel', { channel: 'store' }],
  ['a version in words', { versionCode: '41' }],
  ['a minimum above the release', { minimumVersionCode: 42 }],
  ['no size', { size: 0 }],
  [
    'a version name of four groups',
    { versionName: '1.4.0.1', downloadPath: `${files}Dalvenora-1.4.0.1-41.apk` },
  ],
  ['the package of another version', { downloadPath: `${files}Dalvenora-1.4.0-40.apk` }],
  ['a package elsewhere', { downloadPath: `${files}../Dalvenora-1.4.0-41.apk` }],
  ['an MD5 of null', { md5: null }],
  ['an MD5 in capitals', { md5: 'A'.repeat(32) }],
  ['another certificate', { certificateSha256: 'A'.repeat(64) }],
])('refuses a release record with %s', async (_fault, change) => {
  service.on('GET', LATEST, { data: change && { ...RECORD, ...change } });
  await expect(fetchAndroidRelease()).rejects.toThrow(
    'The update information from the server was not valid.',
  );
});

it.each([
  [40, 41, { kind: 'available', required: true }],
  [40, 40, { kind: 'available', required: false }],
  [41, 41, { kind: 'none' }],
  [null, 41, { kind: 'none' }],
])(
  'with build %s installed and %s the oldest supported',
  (versionCode, minimumVersionCode, decision) => {
    const release = { ...RELEASE, minimumVersionCode };
    expect(decideUpdate({ versionCode, versionName: null }, release)).toMatchObject(decision);
  },
);

it.each([
  [0, '0.0 MB'],
  [1_150_000, '1.2 MB'],
  [1_249_999, '1.2 MB'],
  [9_999_999, '10.0 MB'],
  [10_000_000, '10 MB'],
  [12_500_000, '13 MB'],
])('%d bytes read %s', (bytes, text) => {
  expect(formatMegabytes(bytes)).toBe(text);
});

it('tells from the last hand-over to the installer what became of it', () => {
  const outcome = (versionCode: number, now: number) =>
    pendingUpdateOutcome({ versionCode, versionName: null }, now).kind;
  expect(outcome(40, 0)).toBe('none');
  savePendingUpdate({ targetVersionCode: 41, versionName: '1.4.0', startedAt: 1_000 });
  expect([outcome(40, 120_999), outcome(40, 121_000), outcome(41, 121_000)]).toEqual([
    'waiting',
    'unfinished',
    'updated',
  ]);
  storage.set(
    'appUpdate.pending',
    '{"targetVersionCode":0,"versionName":"1.4.0","startedAt":1000}',
  );
  expect(outcome(41, 0)).toBe('none');
});
