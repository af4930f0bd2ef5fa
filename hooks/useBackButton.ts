import { useFocusEffect } from 'expo-router';
import { useCallback, useEffect, useRef } from 'react';

import { takeBackButton } from '@/platform/back-button';

/** On a screen of several steps the phone's back button goes one step back. With null it leaves the screen as usual. */
export function useBackButton(goBack: (() => void) | null): void {
  const latest = useRef(goBack);
  useEffect(() => {
    latest.current = goBack;
  });
  const isTaken = goBack !== null;
  useFocusEffect(
    useCallback(() => (isTaken ? takeBackButton(() => latest.current?.()) : undefined), [isTaken]),
  );
}
