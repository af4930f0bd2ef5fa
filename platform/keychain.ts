import * as SecureStore from 'expo-secure-store';

/** Readable only while the phone is unlocked, and never carried to another phone. */
const OPTIONS = { keychainAccessible: SecureStore.WHEN_UNLOCKED_THIS_DEVICE_ONLY };

export function getKeychainItem(name: string): Promise<string | null> {
  return SecureStore.getItemAsync(name, OPTIONS);
}

export function setKeychainItem(name: string, value: string): Promise<void> {
  return SecureStore.setItemAsync(name, value, OPTIONS);
}
