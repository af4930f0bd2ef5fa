/** The phone's own bundle starts, and draws the first screen of everyone who opens the app. */
import assert from 'node:assert/strict';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { after, before, test } from 'node:test';

import { startLocalService } from '@/local-service/server';
import { buildPhone } from '@/scripts/lib/build-phone.mjs';
import { signInAs, type AccountName } from '@/tests/browser/harness';
import { startPhone } from '@/tests/phone/start-phone';

const out = mkdtempSync(path.join(tmpdir(), 'dalvenora-phone-'));
let bundle: string;
let service: Awaited<ReturnType<typeof startLocalService>>;

before(async () => {
  const settings = { EXPO_PUBLIC_SENTRY_DSN: 'http://key@reports.invalid/1' };
  bundle = await buildPhone({ out, settings });
  service = await startLocalService();
});
after(async () => {
  await service?.close();
  rmSync(out, { recursive: true, force: true });
});

const FIRST_SCREENS: {
  who: AccountName | null;
  until: string;
  /** What it asks the service for, apart from the configuration. */
  read: string;
}[] = [
  { who: null, until: 'Mobile number or email', read: '/api/v1/auth/methods' },
  { who: 'customer', until: 'Aircon', read: '/api/v1/catalog' },
  { who: 'provider', until: 'Next jobs', read: '/api/v1/providers/me' },
  { who: 'staff', until: 'My jobs', read: '/api/v1/staff/my-jobs' },
];

for (const { who, until, read } of FIRST_SCREENS) {
  test(`${who ?? 'a visitor'} sees "${until}", asked for while the app starts`, async () => {
    const start = await startPhone({
      bundle,
      service: service.url,
      until,
      stored: who ? await signInAs(service.url, who) : undefined,
      latencyMs: 100,
    });
    assert.deepEqual(start.errors, []);
    assert.ok(start.isShown, `It shows: ${start.texts.join(' / ')}`);
    assert.equal(start.events[0], 'crash reports');
    const asked = start.events.indexOf(`asks ${read}`);
    assert.ok(
      asked > 0 && asked < start.events.indexOf('gets /api/v1/config'),
      start.events.join(),
    );
  });
}
