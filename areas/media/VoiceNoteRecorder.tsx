import type { RecordedVoiceNote } from '@/areas/media/picked-voice-note';
import { StyleSheet, Text, View } from 'react-native';

import { MediaButton } from '@/areas/media/MediaButton';
import { useVoiceNoteRecorder } from '@/areas/media/voice-note/useVoiceNoteRecorder';
import { Mic, Square } from '@/components/icons';
import { obColors, obType } from '@/components/theme/original-blue';
import { colors, spacing } from '@/components/theme/tokens';
import { formatLimitDuration } from '@/services/media/media-limits';
import type { MediaPreparation } from '@/services/media/media-upload-queue';
import { formatClock } from '@/utils/duration-format';

type VoiceNoteRecorderProps = {
  maxSeconds: number;
  onRecorded: (note: RecordedVoiceNote) => void;
  /** Takes a recording that something else has ended; without it `onRecorded` does. */
  onInterrupted?: (note: RecordedVoiceNote) => void;
  /** Asks the host, once per recording, whether it has a hand free for it. */
  beginCapture?: () => MediaPreparation | null;
  /** Colour of the buttons in the classic look. */
  accent?: string;
  disabled?: boolean;
  startLabel?: string;
  tone?: 'classic' | 'originalBlue';
  /** Names the longest length on the button and beside the running time. */
  showLimit?: boolean;
};

/** A record button that turns into the running time and a Stop button, and hands over the finished voice note. */
export function VoiceNoteRecorder({
  maxSeconds,
  onRecorded,
  onInterrupted,
  beginCapture,
  accent = colors.primary,
  disabled = false,
  startLabel = 'Record a voice note',
  tone = 'classic',
  showLimit = true,
}: VoiceNoteRecorderProps) {
  const recorder = useVoiceNoteRecorder({ maxSeconds, onRecorded, onInterrupted, beginCapture });
  const { state, message, elapsedMs, maxMs } = recorder;
  const isBlue = tone === 'originalBlue';
  const buttonAccent = isBlue ? undefined : accent;

  if (state === 'recording' || state === 'stopping') {
    const elapsed = `Recording ${formatClock(elapsedMs)}`;
    return (
      <View style={styles.running}>
        <View style={[styles.dot, { backgroundColor: isBlue ? obColors.danger : colors.error }]} />
        <Text
          // Said once: each second that is read out would be on the recording.
          accessibilityLiveRegion={elapsedMs < 1000 ? 'polite' : 'none'}
          style={[styles.time, { color: isBlue ? obColors.ink : colors.text }]}
        >
          {showLimit ? `${elapsed} of ${formatClock(maxMs)}` : elapsed}
        </Text>
        <MediaButton
          accent={buttonAccent}
          accessibilityLabel="Stop recording"
          busy={state === 'stopping'}
          disabled={state === 'stopping'}
          icon={Square}
          onPress={recorder.stop}
          title="Stop"
        />
      </View>
    );
  }

  const limit = formatLimitDuration(maxSeconds);
  const isStarting = state === 'starting';
  return (
    <View style={styles.idle}>
      <MediaButton
        accent={buttonAccent}
        accessibilityHint={showLimit ? `Records up to ${limit}` : undefined}
        accessibilityLabel={startLabel}
        busy={isStarting}
        disabled={disabled || isStarting}
        icon={Mic}
        onPress={recorder.start}
        title={showLimit ? `${startLabel} (up to ${limit})` : startLabel}
      />
      {message ? (
        <Text
          accessibilityLiveRegion="polite"
          style={[styles.message, { color: isBlue ? obColors.danger : colors.error }]}
        >
          {message}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  running: { alignItems: 'center', flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  dot: { borderRadius: 5, height: 10, width: 10 },
  time: { ...obType.bodyStrong, flexGrow: 1, flexShrink: 1, fontVariant: ['tabular-nums'] },
  idle: { alignItems: 'flex-start', gap: spacing.sm },
  message: obType.meta,
});
