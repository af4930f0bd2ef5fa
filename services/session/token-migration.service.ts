import { storage } from '@/services/http/api-client.service';
import { getSecureItem, setSecureItem } from '@/services/storage/secure-storage';

const DONE_KEY = 'auth-migration-v1-complete';

type MigrationRecord = {
  migrated: number;
  alreadyComplete: boolean;
  failures: { key: string; error: string }[];
};

/** Earlier versions of the app kept the session unprotected. Moves it into the encrypted store, once per install. */
export async function migrateLegacyTokensIfNeeded(): Promise<MigrationRecord> {
  if (getSecureItem(DONE_KEY) === 'true')
    return { migrated: 0, alreadyComplete: true, failures: [] };

  const record: MigrationRecord = { migrated: 0, alreadyComplete: false, failures: [] };
  for (const key of ['accessToken', 'refreshToken', 'user']) {
    try {
      const value = storage.getString(key);
      if (!value) continue;
      setSecureItem(key, value);
      record.migrated += 1;
    } catch (error) {
      record.failures.push({ key, error: error instanceof Error ? error.message : String(error) });
    }
    // Also what could not be moved must not stay readable. Nobody tries again: by then the session may have ended.
    try {
      storage.delete(key);
    } catch {
      // The session works without it.
    }
  }
  setSecureItem(DONE_KEY, 'true');
  return record;
}
