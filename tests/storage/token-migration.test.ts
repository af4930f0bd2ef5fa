import { storage } from '@/services/http/api-client.service';
import { migrateLegacyTokensIfNeeded } from '@/services/session/token-migration.service';
import { getSecureItem, initSecureStorage, setSecureItem } from '@/services/storage/secure-storage';
import * as secureStorage from '@/services/storage/secure-storage';
import { emptyKeyValueStores } from '@/tests/fakes/key-value-store';

beforeEach(async () => {
  await initSecureStorage();
  emptyKeyValueStores();
});

afterEach(() => jest.restoreAllMocks());

test('an unprotected session moves into the encrypted store, once', async () => {
  setSecureItem('accessToken', 'stale');
  storage.set('accessToken', 'access');
  storage.set('refreshToken', '');
  storage.set('user', '{"id":"user-1"}');

  await expect(migrateLegacyTokensIfNeeded()).resolves.toEqual({
    migrated: 2,
    alreadyComplete: false,
    failures: [],
  });
  expect([getSecureItem('accessToken'), getSecureItem('refreshToken')]).toEqual([
    'access',
    undefined,
  ]);
  expect([storage.getString('accessToken'), storage.getString('user')]).toEqual([
    undefined,
    undefined,
  ]);

  storage.set('accessToken', 'later');
  await expect(migrateLegacyTokensIfNeeded()).resolves.toEqual({
    migrated: 0,
    alreadyComplete: true,
    failures: [],
  });
  expect(storage.getString('accessToken')).toBe('later');
});

test('a token that cannot be moved does not stay readable', async () => {
  storage.set('accessToken', 'access');
  storage.set('refreshToken', 'refresh');
  jest.spyOn(secureStorage, 'setSecureItem').mockImplementationOnce(() => {
    throw new Error('Disk full');
  });

  await expect(migrateLegacyTokensIfNeeded()).resolves.toEqual({
    migrated: 1,
    alreadyComplete: false,
    failures: [{ key: 'accessToken', error: 'Disk full' }],
  });
  expect(storage.getString('accessToken')).toBeUndefined();
  expect(getSecureItem('refreshToken')).toBe('refresh');
});
