import { useNavigation, useRoute } from 'expo-router';
import { useEffect } from 'react';

import { closeAbove, type StackNavigation } from '@/utils/close-above';

let comeBack: (() => boolean) | null = null;

/**
 * For a team member's only tab. It lies in a group of pushed screens, which may be there a second time above it: the router
 * would look for the tab in the uppermost alone.
 */
export function useOnlyTab(): void {
  const navigation = useNavigation<StackNavigation>();
  const { key } = useRoute();
  useEffect(() => {
    const comeBackHere = () => closeAbove(navigation, key);
    comeBack = comeBackHere;
    return () => {
      if (comeBack === comeBackHere) comeBack = null;
    };
  }, [navigation, key]);
}

/** Closes whatever lies over it; false where it isn't there yet. */
export const comeBackToOnlyTab = (): boolean => comeBack?.() ?? false;
