import { hide } from 'expo-splash-screen';

/**
 * Android shows a still picture from the tap on the app's icon on. Left to the router it stays until there is a screen to
 * go to; this takes it away at once.
 */
export function hideLaunchPicture(): void {
  hide();
}
