import { BackHandler } from 'react-native';

/** Calls `onPress` for each press of the phone's back button, in place of leaving the screen. Returns the way to stop. */
export function takeBackButton(onPress: () => void): () => void {
  const subscription = BackHandler.addEventListener('hardwareBackPress', () => {
    onPress();
    return true;
  });
  return () => subscription.remove();
}

/** A modal hears the phone's back button by itself: see its `onRequestClose`. */
export function closeOnBrowserBack(_close: () => void): () => void {
  return () => {};
}
