import { useRef, type ReactNode } from 'react';
import { StyleSheet, View, type GestureResponderEvent } from 'react-native';

import {
  gestureBetween,
  touchPointOf,
  type TouchPoint,
} from '@/areas/feedback/recording/touch-gesture';
import type { VoiceGesture } from '@/services/feedback/voice-feedback.types';

type FeedbackTouchCaptureProps = {
  enabled: boolean;
  onTouchEvent: (gesture: VoiceGesture) => void;
  children: ReactNode;
};

/** Watches the touches on the app while a tester records. It takes none: every control goes on as without it. */
export function FeedbackTouchCapture({
  enabled,
  onTouchEvent,
  children,
}: FeedbackTouchCaptureProps) {
  const start = useRef<TouchPoint | null>(null);

  function begin(event: GestureResponderEvent): void {
    start.current = touchPointOf(event);
  }

  function forget(): void {
    start.current = null;
  }

  function end(event: GestureResponderEvent): void {
    const from = start.current;
    forget();
    const to = touchPointOf(event);
    const gesture = from && to && gestureBetween(from, to);
    if (gesture) onTouchEvent(gesture);
  }

  // Listeners would turn a view that the phone has left out into a real one, and everything inside would move house in
  // the middle of its work. So it is a real one from the start.
  return (
    <View
      collapsable={false}
      style={styles.fill}
      {...(enabled && { onTouchStart: begin, onTouchEnd: end, onTouchCancel: forget })}
    >
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
