import { focusManager } from '@tanstack/react-query';
import { AppState } from 'react-native';

/** Tells the query cache whether anybody is looking at the app. Returns a function that stops it. */
export function installAppStateFocus(): () => void {
  const subscription = AppState.addEventListener('change', (state) =>
    focusManager.setFocused(state === 'active'),
  );
  return () => subscription.remove();
}
