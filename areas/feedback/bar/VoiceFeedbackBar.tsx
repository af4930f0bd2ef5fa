import { useSyncExternalStore, type ReactNode } from 'react';
import { Pressable, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';

import { barStatus } from '@/areas/feedback/bar/bar-copy';
import { BarNotices } from '@/areas/feedback/bar/BarNotices';
import { clamp, newPlace, useDrag, type Bounds } from '@/areas/feedback/useDrag';
import { useVoiceFeedback } from '@/areas/feedback/useVoiceFeedback';
import { Camera } from '@/components/icons';
import {
  borderRadius,
  borderWidth,
  colors,
  elevation,
  spacing,
  statusColors,
  typography,
} from '@/components/theme/tokens';
import { MIN_TOUCH_TARGET } from '@/constants/accessibility';
import { onHalfSecond } from '@/hooks/useNow';

const VOICE_PILL_COLORS = {
  recording: '#1F232B',
  paused: '#4A505C',
  /** The recording will soon end by itself. */
  warning: '#5C4300',
} as const;

const WIDEST = 360;
const ROW_HEIGHT = 52;

const usePlace = newPlace();

/** Never above the line that it starts on, under the phone's status bar. */
const keepInReach: Bounds = ({ x, y }, { width, height }) => ({
  x: clamp(x, -spacing.md, Math.max(0, width - 200)),
  y: clamp(y, 0, Math.max(0, height - 160)),
});

const never = () => () => {};

/** Shows that the microphone is live, with the controls of the recording. It floats over every screen. */
export function VoiceFeedbackBar() {
  const feedback = useVoiceFeedback();
  const { phase, getElapsedMs, screenshotsEnabled, lastScreenshotSeq } = feedback;
  const { top } = useSafeAreaInsets();
  const { width } = useWindowDimensions();
  const { offset, handlers } = useDrag(usePlace, keepInReach);
  // In whole seconds: it is drawn anew only when the clock has moved on.
  const elapsedMs = useSyncExternalStore(
    phase === 'recording' ? onHalfSecond : never,
    () => Math.floor(getElapsedMs() / 1000) * 1000,
  );

  const isPaused = phase === 'paused';
  const isSaving = phase === 'stopping';
  const minutesLeft = phase === 'recording' ? feedback.minutesLeft : null;
  const isEnding = minutesLeft !== null;
  const status = barStatus(phase, elapsedMs, minutesLeft);
  const look = isPaused ? 'paused' : isEnding ? 'warning' : 'recording';

  return (
    <View
      style={[
        styles.column,
        { top: top + spacing.sm + offset.y, left: spacing.md + offset.x },
        { width: Math.min(WIDEST, width - 2 * spacing.md) },
      ]}
      testID="voice-feedback-float"
      {...handlers}
    >
      <View
        style={[styles.bar, { backgroundColor: VOICE_PILL_COLORS[look] }]}
        testID="voice-feedback-bar"
      >
        <View style={styles.status}>
          {isPaused ? null : (
            <View style={[styles.dot, isEnding && styles.endingDot]} testID="voice-feedback-dot" />
          )}
          <Text
            accessibilityLabel={status.spoken}
            accessibilityRole="timer"
            style={styles.statusText}
            testID="voice-feedback-status"
          >
            {status.text}
          </Text>
        </View>
        <View style={styles.controls}>
          {!screenshotsEnabled ? null : lastScreenshotSeq === null ? (
            <BarButton
              isOff={isSaving}
              label="Take screenshot"
              onPress={feedback.takeScreenshot}
              testID="voice-feedback-screenshot"
            >
              <Camera color={colors.white} size={18} />
            </BarButton>
          ) : (
            <BarButton
              isOff={isSaving}
              label="Undo screenshot"
              onPress={feedback.undoLastScreenshot}
              testID="voice-feedback-undo-screenshot"
            >
              Undo
            </BarButton>
          )}
          <BarButton
            isOff={isSaving}
            label={isPaused ? 'Resume recording' : 'Pause recording'}
            look={isPaused ? 'resume' : undefined}
            onPress={isPaused ? feedback.resume : feedback.pause}
            testID="voice-feedback-pause"
          >
            {isPaused ? 'Resume' : 'Pause'}
          </BarButton>
          <BarButton
            isOff={isSaving}
            label="Stop recording"
            look="stop"
            onPress={feedback.stop}
            testID="voice-feedback-stop"
          >
            Stop
          </BarButton>
        </View>
      </View>
      <BarNotices />
    </View>
  );
}

type BarButtonProps = {
  label: string;
  onPress: () => void;
  isOff: boolean;
  look?: 'resume' | 'stop';
  /** Words or an icon. */
  children: ReactNode;
  testID: string;
};

const BarButton = ({ label, onPress, isOff, look, children, testID }: BarButtonProps) => (
  <Pressable
    accessibilityLabel={label}
    accessibilityRole="button"
    aria-disabled={isOff}
    disabled={isOff}
    onPress={onPress}
    style={({ pressed }) => [
      styles.button,
      look && styles[look],
      (pressed || isOff) && styles.faded,
    ]}
    testID={testID}
  >
    {typeof children === 'string' ? <Text style={styles.buttonText}>{children}</Text> : children}
  </Pressable>
);

const styles = StyleSheet.create({
  // What is free beside the bar and its notices belongs to the screen.
  column: {
    alignItems: 'flex-start',
    gap: spacing.xs,
    pointerEvents: 'box-none',
    position: 'absolute',
    zIndex: 1,
  },
  // The controls go under the words where both don't fit beside each other.
  bar: {
    ...elevation.raised,
    alignItems: 'center',
    borderRadius: ROW_HEIGHT / 2,
    columnGap: spacing.sm,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'flex-end',
    maxWidth: '100%',
    minHeight: ROW_HEIGHT,
    padding: spacing.xs,
  },
  status: {
    alignItems: 'center',
    flexDirection: 'row',
    flexGrow: 1,
    flexShrink: 1,
    gap: spacing.sm,
    minHeight: 32,
    paddingLeft: spacing.md,
  },
  dot: {
    backgroundColor: colors.error,
    borderColor: colors.white,
    borderRadius: borderRadius.full,
    borderWidth: borderWidth.thick,
    height: 14,
    width: 14,
  },
  endingDot: { backgroundColor: statusColors.warning.dot },
  statusText: {
    ...typography.label,
    color: colors.white,
    flexShrink: 1,
    fontVariant: ['tabular-nums'],
    fontWeight: '600',
  },
  controls: { flexDirection: 'row', gap: spacing.xs },
  button: {
    alignItems: 'center',
    borderRadius: borderRadius.full,
    justifyContent: 'center',
    minHeight: MIN_TOUCH_TARGET,
    minWidth: MIN_TOUCH_TARGET,
    // With "Undo" the row still fits on a small phone.
    paddingHorizontal: spacing.sm,
  },
  resume: { backgroundColor: colors.action, minWidth: 88 },
  stop: { backgroundColor: colors.error },
  faded: { opacity: 0.6 },
  buttonText: { ...typography.label, color: colors.white, fontWeight: '700' },
});
