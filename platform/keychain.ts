import * as SecureStore from 'expo-secure-store';

/**
 * Readable only while the phone is unlocked, and never carried to another phone. Each item has a key of its own in the
 * phone's keystore, since nothing can be read or written under one that has broken.
 */
const optionsFor = (name: string) => ({
  keychainAccessible: SecureStore.WHEN_UNLOCKED_THIS_DEVICE_ONLY,
  keychainService: name,
});

export function getKeychainItem(name: string): Promise<string | null> {
  return SecureStore.getItemAsync(name, optionsFor(name));
}

export function setKeychainItem(name: string, value: string): Promise<void> {
  return SecureStore.setItemAsync(name, value, optionsFor(name));
}
