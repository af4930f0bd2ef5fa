import * as WebBrowser from 'expo-web-browser';
import { Linking } from 'react-native';

/** Opens an address in the browser that lies over the app. Rejects when it can't be opened. */
export async function openInAppBrowser(url: string): Promise<void> {
  await WebBrowser.openBrowserAsync(url);
}

/**
 * Opens a sign-in page over the app and waits until it reaches `returnUrl`; answers with the full address that it
 * reached, or null when the person closed it. Rejects when the page can't be opened.
 */
export async function openAuthBrowser(url: string, returnUrl: string): Promise<string | null> {
  const result = await WebBrowser.openAuthSessionAsync(url, returnUrl);
  return result.type === 'success' && result.url ? result.url : null;
}

/** Hands an address to the app that the system has for it: the browser, the mail program, the dialler. */
export async function openUrl(url: string): Promise<void> {
  await Linking.openURL(url);
}

export function canOpenUrl(url: string): Promise<boolean> {
  return Linking.canOpenURL(url);
}
