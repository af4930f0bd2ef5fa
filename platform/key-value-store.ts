import { createMMKV, deleteMMKV } from 'react-native-mmkv';

export type KeyValueStore = {
  getString(key: string): string | undefined;
  set(key: string, value: string): void;
  delete(key: string): void;
  getAllKeys(): string[];
};

/** Opens a small store on the device. A key (at most 32 characters) encrypts it. */
export function openKeyValueStore(options: { id: string; encryptionKey?: string }): KeyValueStore {
  const store = createMMKV(
    options.encryptionKey === undefined
      ? { id: options.id }
      : { id: options.id, encryptionKey: options.encryptionKey, encryptionType: 'AES-256' },
  );
  return {
    getString: (key) => store.getString(key),
    set: (key, value) => store.set(key, value),
    delete: (key) => {
      store.remove(key);
    },
    getAllKeys: () => store.getAllKeys(),
  };
}

/** Removes a store with all its contents. Nothing happens when there is none. */
export function deleteKeyValueStore(id: string): void {
  deleteMMKV(id);
}
