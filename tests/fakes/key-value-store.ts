import type { KeyValueStore } from '../../platform/key-value-store';

export type { KeyValueStore } from '../../platform/key-value-store';

type Contents = { encryptionKey: string | undefined; values: Map<string, string> };

const stores = new Map<string, Contents>();
let broken = false;
let full = false;

export function openKeyValueStore(options: { id: string; encryptionKey?: string }): KeyValueStore {
  if (broken) throw new Error('The store cannot be opened.');
  // The real store refuses longer keys, and reads nothing useful with another key than the one it was made with.
  if ((options.encryptionKey?.length ?? 0) > 32) throw new Error('The encryption key is too long.');
  const known = stores.get(options.id);
  if (known && known.encryptionKey !== options.encryptionKey)
    throw new Error('The store was made with another key.');
  const contents = (): Map<string, string> => {
    const current = stores.get(options.id) ?? {
      encryptionKey: options.encryptionKey,
      values: new Map(),
    };
    stores.set(options.id, current);
    return current.values;
  };
  contents();
  return {
    getString: (key) => contents().get(key),
    set: (key, value) => {
      if (full) throw new Error(`Failed to set value for key "${key}"!`);
      contents().set(key, value);
    },
    delete: (key) => {
      contents().delete(key);
    },
    getAllKeys: () => [...contents().keys()],
  };
}

export function deleteKeyValueStore(id: string): void {
  stores.delete(id);
}

/** Makes every further opening of a store fail, or lets it succeed again. */
export function breakKeyValueStores(isBroken: boolean): void {
  broken = isBroken;
}

/** Leaves no room for another value, as on a phone whose disk is full, or gives it back. */
export function fillKeyValueStores(isFull: boolean): void {
  full = isFull;
}

/** Empties all stores; the ones that are open stay open. */
export function emptyKeyValueStores(): void {
  for (const { values } of stores.values()) values.clear();
}
