import { useEffect, useState } from 'react';
import { Keyboard, useWindowDimensions } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

export function useKeyboardShown(): boolean {
  const [shown, setShown] = useState(false);
  useEffect(() => {
    const didShow = Keyboard.addListener('keyboardDidShow', () => setShown(true));
    const didHide = Keyboard.addListener('keyboardDidHide', () => setShown(false));
    return () => {
      didShow.remove();
      didHide.remove();
    };
  }, []);
  return shown;
}

const LOW_WINDOW = 400;

/** So low, for its letters, that only the field that is typed in has room above the keyboard. */
export function useIsWindowLow(): boolean {
  const { height, fontScale } = useWindowDimensions();
  return height / fontScale <= LOW_WINDOW;
}

/** The space under a bottom bar: on the keyboard its own padding only, else also the system's navigation area. */
export function useBottomBarPadding(base: number): number {
  const { bottom } = useSafeAreaInsets();
  return useKeyboardShown() ? base : base + bottom;
}
