import {
  deleteKeyValueStore,
  openKeyValueStore,
  type KeyValueStore,
} from '@/platform/key-value-store';
import { getKeychainItem, setKeychainItem } from '@/platform/keychain';
import { randomBytes } from '@/platform/random';
import { fieldsOf } from '@/utils/records';

const STORE_ID = 'dalvenora-auth-secure';
const STORE_KEY_ITEM = 'dalvenora.store-key';
/** As much of the key's text as the store's cipher takes. */
const CIPHER_KEY_LENGTH = 32;

let store: KeyValueStore | null = null;
let opening: Promise<void> | null = null;

/** Opens the encrypted store. To be awaited at boot, before anything reads or writes it. */
export function initSecureStorage(): Promise<void> {
  if (store) return Promise.resolve();
  opening ??= open().finally(() => {
    opening = null;
  });
  return opening;
}

async function open(): Promise<void> {
  let key = await getKeychainItem(STORE_KEY_ITEM);
  if (!key) {
    key = btoa(String.fromCharCode(...randomBytes(32)));
    // A store left from an earlier install or a restored backup cannot be read without its key; opened with the new
    // one it would be garbage.
    deleteKeyValueStore(STORE_ID);
    await setKeychainItem(STORE_KEY_ITEM, key);
  }
  store = openKeyValueStore({ id: STORE_ID, encryptionKey: key.slice(0, CIPHER_KEY_LENGTH) });
}

/** The phone keeps its keychain shut, or nobody has opened the store yet. */
export class SecureStorageClosedError extends Error {
  constructor() {
    super(
      'secure-storage not initialized — await initSecureStorage() at app boot before any read/write. ' +
        'See apps/mobile/app/_layout for the canonical boot sequence.',
    );
  }
}

export const isSecureStorageOpen = () => store !== null;

function openStore(): KeyValueStore {
  if (!store) throw new SecureStorageClosedError();
  return store;
}

export function getSecureItem(key: string): string | undefined {
  return openStore().getString(key);
}

export function setSecureItem(key: string, value: string): void {
  openStore().set(key, value);
}

export function removeSecureItem(key: string): void {
  openStore().delete(key);
}

export function getSecureKeys(): string[] {
  return openStore().getAllKeys();
}

export function getAccessToken(): string | undefined {
  return getSecureItem('accessToken');
}

export function getRefreshToken(): string | undefined {
  return getSecureItem('refreshToken');
}

export function storeTokens(accessToken: string, refreshToken: string): void {
  setSecureItem('accessToken', accessToken);
  setSecureItem('refreshToken', refreshToken);
}

export function clearTokens(): void {
  removeSecureItem('accessToken');
  removeSecureItem('refreshToken');
}

/** The signed-in user's record as JSON text. */
export function getStoredUser(): string | undefined {
  return getSecureItem('user');
}

export function storeUser(userJson: string): void {
  setSecureItem('user', userJson);
}

export function clearStoredUser(): void {
  removeSecureItem('user');
}

/** The id of the account that is signed in on this device, or null. */
export function getTabAccountId(): string | null {
  const text = getStoredUser();
  if (!text) return null;
  try {
    const { id } = fieldsOf(JSON.parse(text));
    return typeof id === 'string' && id !== '' ? id : null;
  } catch {
    return null;
  }
}

/** Browser tabs can share a session; a phone has one window, so there is nothing to adopt. */
export function adoptStoredAccount(): void {}

export function onOtherTabSessionChange(_callback: () => void): () => void {
  return () => {};
}
