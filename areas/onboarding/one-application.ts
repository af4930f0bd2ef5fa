import { type Href, useNavigation, useRoute } from 'expo-router';
import { useEffect } from 'react';

import { Routes } from '@/constants/routes';
import { useScreenFocused } from '@/hooks/useScreenFocused';
import { askScreenInFront } from '@/hooks/useShellTabNavigation';
import { closeAbove, type StackNavigation } from '@/utils/close-above';

const SCREENS: ReadonlySet<string> = new Set(Object.values(Routes.PROVIDER_ONBOARDING));

/** Closes what lies over the application, while something does. */
let uncover: (() => void) | null = null;

export function useApplicationBelow(): void {
  const navigation = useNavigation<StackNavigation>();
  const { key } = useRoute();
  const isFocused = useScreenFocused();
  useEffect(() => {
    if (isFocused) return undefined;
    const uncoverThis = () => void closeAbove(navigation, key);
    uncover = uncoverThis;
    return () => {
      if (uncover === uncoverThis) uncover = null;
    };
  }, [isFocused, key, navigation]);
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
