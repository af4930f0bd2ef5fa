const PREFIX = 'keychain/';

export async function getKeychainItem(name: string): Promise<string | null> {
  return window.localStorage.getItem(PREFIX + name);
}

export async function setKeychainItem(name: string, value: string): Promise<void> {
  window.localStorage.setItem(PREFIX + name, value);
}
