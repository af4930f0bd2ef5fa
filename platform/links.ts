import { Linking } from 'react-native';

/** The link that started the app, if one did. */
export function getInitialLink(): Promise<string | null> {
  return Linking.getInitialURL();
}

/** The app's page in the system settings, where a refused permission can be given. */
export async function openPermissionSettings(): Promise<void> {
  await Linking.openSettings();
}
