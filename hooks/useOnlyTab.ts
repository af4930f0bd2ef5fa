import { useRoute } from 'expo-router';
import { useEffect } from 'react';

import { useCloseAbove } from '@/hooks/useCloseAbove';

let comeBack: (() => boolean) | null = null;

/**
 * For a team member's only tab. It lies in a group of pushed screens, which may be there a second time above it: the router
 * would look for the tab in the uppermost alone.
 */
export function useOnlyTab(): void {
  const closeAbove = useCloseAbove();
  const { key } = useRoute();
  useEffect(() => {
    const comeBackHere = () => closeAbove(key);
    comeBack = comeBackHere;
    return () => {
      if (comeBack === comeBackHere) comeBack = null;
    };
  }, [closeAbove, key]);
}

/** Closes whatever lies over it; false where it isn't there yet. */
export const comeBackToOnlyTab = (): boolean => comeBack?.() ?? false;
