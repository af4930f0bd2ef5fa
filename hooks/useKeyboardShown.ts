import { useEffect, useState } from 'react';
import { Keyboard } from 'react-native';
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

/** The space under a bottom bar: on the keyboard its own padding only, else also the system's navigation area. */
export function useBottomBarPadding(base: number): number {
  const { bottom } = useSafeAreaInsets();
  return useKeyboardShown() ? base : base + bottom;
}
