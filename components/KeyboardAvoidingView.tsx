// eslint-disable-next-line no-restricted-imports
import { KeyboardAvoidingView as NativeKeyboardAvoidingView, type ViewProps } from 'react-native';

import { KEYBOARD_AVOIDING_BEHAVIOR } from '@/constants/layout-metrics';
import { useKeyboardShown } from '@/hooks/useKeyboardShown';

/**
 * Ends above the keyboard. An app that draws behind the system's bars gets no smaller window for the keyboard, so the
 * root is one of these and no screen needs its own; a modal with a text field does, having a window of its own.
 */
export function KeyboardAvoidingView(props: ViewProps) {
  // React Native's view goes on leaving as much room as the system's bars take after the keyboard has gone.
  const isNeeded = useKeyboardShown();
  return (
    <NativeKeyboardAvoidingView
      {...props}
      behavior={KEYBOARD_AVOIDING_BEHAVIOR}
      enabled={isNeeded}
    />
  );
}
