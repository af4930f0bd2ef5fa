/**
 * The settings of a build that may update itself: releases come over HTTPS only, which the local service doesn't speak.
 * jest.mock('@/constants/build-settings', () => require('@/tests/app-update/release-build'))
 */
import { readFileSync } from 'node:fs';
import path from 'node:path';

import type { AndroidRelease } from '@/areas/app-update/android-release.service';

const { buildSettings: ordinary } = jest.requireActual('@/constants/build-settings');

export const buildSettings = {
  ...ordinary,
  apiUrl: 'https://service.test',
  /** Of the key that signed tests/fixtures/apk/release.apk. */
  releaseCertificateSha256: '1577D7AE79023B49CB7ACACADD76CAEAA6CB74EF710F93367D5577B3BF990D8D',
};

export function packageFile(name: string): Uint8Array {
  return new Uint8Array(readFileSync(path.join(__dirname, '../fixtures/apk', `${name}.apk`)));
}

const FILE = 'Dalvenora-1.4.0-41.apk';

/** What the service says of its newest release. */
export const RECORD = {
  packageName: 'ph.dalvenora.app',
  channel: 'tester',
  versionCode: 41,
  minimumVersionCode: 40,
  size: packageFile('release').length,
  versionName: '1.4.0',
  downloadPath: `/api/v1/app-releases/android/files/${FILE}`,
  certificateSha256: buildSettings.releaseCertificateSha256,
  notes: 'Faster chat.',
  publishedAt: '2026-03-01T00:00:00Z',
};

export const RELEASE: AndroidRelease = {
  versionCode: RECORD.versionCode,
  minimumVersionCode: RECORD.minimumVersionCode,
  versionName: RECORD.versionName,
  size: RECORD.size,
  downloadUrl: `https://service.test${RECORD.downloadPath}`,
  notes: RECORD.notes,
  publishedAt: RECORD.publishedAt,
};

export const PACKAGE_URI = `file:///cache/updates/${FILE}`;
