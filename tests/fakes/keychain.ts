const items = new Map<string, string>();
let locked = false;
let answers = Promise.resolve();

function open(): Map<string, string> {
  if (locked) throw new Error('The keychain cannot be read.');
  return items;
}

export async function getKeychainItem(name: string): Promise<string | null> {
  await answers;
  return open().get(name) ?? null;
}

export async function setKeychainItem(name: string, value: string): Promise<void> {
  open().set(name, value);
}

export async function deleteKeychainItem(name: string): Promise<void> {
  open().delete(name);
}

/** Makes it answer nothing until the function that this gives is called. */
export function holdKeychain(): () => void {
  let letGo = () => {};
  answers = new Promise((resolve) => (letGo = resolve));
  return letGo;
}

export function lockKeychain(isLocked: boolean): void {
  locked = isLocked;
}
