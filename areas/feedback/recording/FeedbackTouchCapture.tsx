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

  // The phone leaves out views that do nothing. With the first listener it would get one, and build all inside anew.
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
