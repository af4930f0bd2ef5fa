import { type Href, useRoute } from 'expo-router';
import { useEffect } from 'react';

import { Routes } from '@/constants/routes';
import { useCloseAbove } from '@/hooks/useCloseAbove';
import { useScreenFocused } from '@/hooks/useScreenFocused';
import { askScreenInFront } from '@/hooks/useShellTabNavigation';

const SCREENS: ReadonlySet<string> = new Set(Object.values(Routes.PROVIDER_ONBOARDING));

/** Closes what lies over the application, while something does. */
let uncover: (() => void) | null = null;

export function useApplicationBelow(): void {
  const closeAbove = useCloseAbove();
  const { key } = useRoute();
  const isFocused = useScreenFocused();
  useEffect(() => {
    if (isFocused) return undefined;
    const uncoverThis = () => void closeAbove(key);
    uncover = uncoverThis;
    return () => {
      if (uncover === uncoverThis) uncover = null;
    };
  }, [isFocused, key, closeAbove]);
}

/** Whoever opens a screen of the application from elsewhere, as from a notice, finds it in the one that lies below. */
export function openInOneApplication(href: Href, open: () => void): void {
  const comeBack = uncover;
  if (!comeBack || !SCREENS.has(typeof href === 'string' ? href : href.pathname)) {
    open();
    return;
  }
  askScreenInFront(() => {
    comeBack();
    open();
  });
}
