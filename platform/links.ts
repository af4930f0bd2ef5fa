import { Linking } from 'react-native';

/** The link that started the app, if one did. */
export function getInitialLink(): Promise<string | null> {
  return Linking.getInitialURL();
}
