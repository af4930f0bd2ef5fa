import { useIsFocused } from 'expo-router';

/** Whether the screen around the caller is in front; a tab that is first drawn behind another gets false at once. */
export function useScreenFocused(): boolean {
  return useIsFocused();
}
