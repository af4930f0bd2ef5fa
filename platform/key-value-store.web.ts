export type KeyValueStore = {
  getString(key: string): string | undefined;
  set(key: string, value: string): void;
  delete(key: string): void;
  getAllKeys(): string[];
};

/** A browser has no keychain that could guard a key, so the browser build keeps its stores as they are. */
export function openKeyValueStore(options: { id: string; encryptionKey?: string }): KeyValueStore {
  const { localStorage } = window;
  const prefix = `${options.id}/`;
  return {
    getString: (key) => localStorage.getItem(prefix + key) ?? undefined,
    set: (key, value) => localStorage.setItem(prefix + key, value),
    delete: (key) => localStorage.removeItem(prefix + key),
    getAllKeys: () => keysWith(prefix).map((key) => key.slice(prefix.length)),
  };
}

export function deleteKeyValueStore(id: string): void {
  for (const key of keysWith(`${id}/`)) window.localStorage.removeItem(key);
}

function keysWith(prefix: string): string[] {
  return Object.keys(window.localStorage).filter((key) => key.startsWith(prefix));
}
