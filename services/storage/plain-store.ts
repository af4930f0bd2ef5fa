import { openKeyValueStore, type KeyValueStore } from '@/platform/key-value-store';

type PlainStore = Pick<KeyValueStore, 'getString' | 'set' | 'delete'>;

/**
 * A store that always works: while the device's own cannot be opened, values live in memory, and they move into it as
 * soon as it opens.
 */
export function createPlainStore(id: string): PlainStore {
  let opened: KeyValueStore | null = null;
  // Null stands for a key that was deleted meanwhile.
  const waiting = new Map<string, string | null>();

  function open(): KeyValueStore | null {
    if (opened) return opened;
    try {
      const store = openKeyValueStore({ id });
      for (const [key, value] of waiting) {
        if (value === null) store.delete(key);
        else store.set(key, value);
      }
      waiting.clear();
      opened = store;
    } catch {
      // The next use tries again.
    }
    return opened;
  }

  return {
    getString(key) {
      const store = open();
      return store ? store.getString(key) : (waiting.get(key) ?? undefined);
    },
    set(key, value) {
      const store = open();
      if (store) store.set(key, value);
      else waiting.set(key, value);
    },
    delete(key) {
      const store = open();
      if (store) store.delete(key);
      else waiting.set(key, null);
    },
  };
}
