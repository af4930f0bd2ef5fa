import { useIsFocused } from 'expo-router';

/**
 * Whether the screen around the caller is in front; a tab that is first drawn behind another gets false at once. The
 * one of usePollWhileFocused differs: it is true until the screen is left for the first time.
 */
export function useScreenFocused(): boolean {
  return useIsFocused();
}
