const items = new Map<string, string>();
let locked = false;

function open(): Map<string, string> {
  if (locked) throw new Error('The keychain cannot be read.');
  return items;
}

export async function getKeychainItem(name: string): Promise<string | null> {
  return open().get(name) ?? null;
}

export async function setKeychainItem(name: string, value: string): Promise<void> {
  open().set(name, value);
}

export async function deleteKeychainItem(name: string): Promise<void> {
  open().delete(name);
}

export function lockKeychain(isLocked: boolean): void {
  locked = isLocked;
}
