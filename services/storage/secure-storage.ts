import {
  deleteKeyValueStore,
  openKeyValueStore,
  type KeyValueStore,
} from '@/platform/key-value-store';
import { getKeychainItem, setKeychainItem } from '@/platform/keychain';
import { randomBytes } from '@/platform/random';
import {
  getPublicItem,
  removePublicItem,
  setPublicItem,
} from '@/services/storage/public-storage.service';
import { fieldsOf } from '@/utils/records';
import { withinTime } from '@/utils/time-limit';

const STORE_ID = 'dalvenora-auth-secure';
/** The keychain's item with the store's key, unless `KEY_ITEM` names a later one. */
const STORE_KEY_ITEM = 'dalvenora.store-key';
const KEY_ITEM = 'secureStoreKeyItem';
const FAILED_STARTS = 'secureStoreFailedStarts';
/** As much of the key's text as the store's cipher takes. */
const CIPHER_KEY_LENGTH = 32;

let store: KeyValueStore | null = null;
let opening: Promise<void> | null = null;
/** How many starts in a row couldn't open the store: 0 until this one fails. */
let failedStarts = 0;

/** Opens the encrypted store. To be awaited at boot, before anything reads or writes it. */
export function initSecureStorage(): Promise<void> {
  if (store) return Promise.resolve();
  opening ??= open()
    .then(() => removePublicItem(FAILED_STARTS), failStart)
    .finally(() => {
      opening = null;
    });
  return opening;
}

function failStart(error: unknown): never {
  failedStarts ||= Number(getPublicItem(FAILED_STARTS) ?? 0) + 1;
  setPublicItem(FAILED_STARTS, String(failedStarts));
  throw error;
}

const newKey = () => btoa(String.fromCharCode(...randomBytes(32)));

async function open(): Promise<void> {
  const keyItem = getPublicItem(KEY_ITEM) ?? STORE_KEY_ITEM;
  let key = await getKeychainItem(keyItem);
  if (!key) {
    key = newKey();
    // A store left from an earlier install or a restored backup cannot be read without its key; opened with the new
    // one it would be garbage.
    deleteKeyValueStore(STORE_ID);
    await setKeychainItem(keyItem, key);
  }
  store = openKeyValueStore({ id: STORE_ID, encryptionKey: key.slice(0, CIPHER_KEY_LENGTH) });
}

/** More than a keychain that works needs. One that is only slow loses nothing. */
const KEYCHAIN_WAIT_MS = 5000;

/**
 * For somebody who is signing in: tries a closed store once more. One that the phone has refused at the last start too
 * begins anew, without the drafts in it; nobody could sign in again otherwise.
 */
export async function openStorageToSignIn(): Promise<void> {
  if (store) return;
  const isBroken = await withinTime(
    initSecureStorage().then(
      () => false,
      () => failedStarts > 1,
    ),
    KEYCHAIN_WAIT_MS,
    false,
  );
  if (isBroken) await withinTime(beginAnew(), KEYCHAIN_WAIT_MS, undefined);
}

async function beginAnew(): Promise<void> {
  const keyItem = `${STORE_KEY_ITEM}.${Date.now()}`;
  try {
    await setKeychainItem(keyItem, newKey());
    deleteKeyValueStore(STORE_ID);
    setPublicItem(KEY_ITEM, keyItem);
    await initSecureStorage();
  } catch {
    // The store stays closed, and the sign-in says so.
  }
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

/** The store itself only names the key that it has no room for. */
export class PhoneFullError extends Error {
  override message = 'Your phone is full. Free up some space and try again.';
}

export function setSecureItem(key: string, value: string): void {
  const opened = openStore();
  try {
    opened.set(key, value);
  } catch (cause) {
    throw new PhoneFullError(undefined, { cause });
  }
}

/** For what helps, but mustn't keep anybody from what they are doing: without room for it the old value stays. */
export function keepSecureItem(key: string, value: string): void {
  try {
    setSecureItem(key, value);
  } catch {
    // A full phone, or a store that is closed.
  }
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
