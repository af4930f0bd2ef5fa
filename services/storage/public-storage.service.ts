import { createPlainStore } from '@/services/storage/plain-store';

/** Preferences and markers that need no protection: nothing here is encrypted. Secrets belong into `secure-storage`. */
const store = createPlainStore('dalvenora-public');

export function setPublicItem(key: string, value: string): void {
  store.set(key, value);
}

export function getPublicItem(key: string): string | undefined {
  return store.getString(key);
}

export function removePublicItem(key: string): void {
  store.delete(key);
}
